using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Battle;

/// <summary>
/// Checks that an advanced player's heroes have the same values in battles and replays as on the heroes' pages.
/// </summary>
public sealed class HeroValueTests() : PlayerTest("{}", "late")
{
    private const string Guard = "H1", Companion = "MM2";

    // Contains no hero who strengthens his allies, because the heroes' pages don't show such bonuses.
    private static readonly string[] s_team = [Guard, "H3", "H5", "H9", "H10"];

    [Fact]
    public void Heroes_have_their_full_values_in_every_battle_and_its_replay()
    {
        // Loads the texts, because the values that a skill adds are read from its description.
        LocalizationMgr.instance.LoadDictionary("English");
        LoverController.Instance.SetGuardHero(Companion, Guard, null);
        WaitFor(() => LoverController.Instance.Lover(Companion).GetString("GuardHeroID") == Guard);
        var heroes = Player.GetHeroController();
        var team = new JsonTree();
        foreach (var (position, id) in s_team.Index())
            team[id] = JsonTree.Create("heroidu", id, "hero_pos", position);
        var guard = heroes.GetHeroByID(Guard)!;
        var bonus = LoverController.Table("hero_guard").SubTrees().Last(tier =>
            tier.Row.GetInt("lv") <= guard.GetInt("lv")
                && tier.Row.GetInt("quality") <= guard.GetInt("quality")).Row.SubTree("effect");
        Assert.True(bonus.GetInt("max_hp") > 100);
        var expected = s_team.Select(ApplyBonusesAndGetValues).ToList();

        Player.GetMainlineController().AttackPreInfo(
            Player.GetMainlineController().GetLatestLevel(), BattleContext.CampaignPk, 1, 1, team, null);
        CheckBattleAndReplay("mainline");
        var rank = 0;
        Player.GetArenaController()
            .GetArenaView(arenaData => rank = arenaData.GetSubJsonTreeList("pk_list")[0].GetInt("rank"), 1);
        WaitFor(() => rank > 0);
        // Removes H14 from the opponent's team, because that hero would weaken the player's heroes.
        InTransaction(tx =>
        {
            var opponent = new Arena(tx.GetPlayer(1)).OpponentAt(rank);
            var defence = opponent.Defence;
            defence.Remove("H14");
            opponent.State["defence"] = defence;
        });
        Player.GetArenaController().AttackPreInfo(rank, team, 1);
        CheckBattleAndReplay("arena");
        Assert.DoesNotContain(Logged, static line => line.Kind is LogSeverity.Error or LogSeverity.Exception);

        (int, int, int, int) ApplyBonusesAndGetValues(string id)
        {
            var hero = heroes.GetHeroByID(id)!;
            if (id == Guard)
                hero.GetSubJsonTree("n_cp")!.AddNumberic(bonus, true);
            foreach (var skill in SkillController.GetSkillList(hero))
            {
                skill["usable"] = true;
                hero.SetSubJsonTree("skill." + skill.GetString("skill_id"), skill);
            }
            return GetValues(HeroController.GetHeroCompleteNcp(hero, null));
        }

        void CheckBattleAndReplay(string battleState)
        {
            foreach (var state in (string[])[battleState, "playback_general"])
            {
                WaitFor(() => Game.currentState?.name == state && Game.isBattleStart);
                var units =
                    s_team.Select(id => Game.currentBattleState!.GetHero(id, "1")!.GetCombatController()).ToList();
                Assert.Equal(expected, units.Select(unit => GetValues(unit.GetCombatProps())));
                Assert.All(units, static unit => Assert.Equal(unit.GetMaxHP(), unit.GetHP()));
                BattleMgr.instance.SetIsNoGraphics(true);
                WaitFor(() => Game.isBattleEnd);
                if (state == battleState)
                    PlaybackMgr.instance.WatchAgain();
            }
        }

        static (int, int, int, int) GetValues(JsonTree props) =>
            (props.GetInt("max_hp"), props.GetInt("attack"), props.GetInt("attack_speed"),
                props.GetInt("blood_absorb"));
    }
}
