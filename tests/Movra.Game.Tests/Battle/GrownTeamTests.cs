using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Battle;

/// <summary>A late player's heroes go into every kind of battle, and are there what their pages say.</summary>
public sealed class GrownTeamTests() : PlayerTest("{}", "late")
{
    private const string Guard = "H1", Companion = "MM2";

    // None of them strengthens the others.
    private static readonly string[] s_team = [Guard, "H3", "H5", "H9", "H10"];

    [Fact]
    public void Heroes_bring_all_they_have_into_every_battle_and_its_replay()
    {
        // What a skill adds is read from its description.
        LocalizationMgr.instance.LoadDictionary("English");
        LoverController.Instance.SetGuardHero(Companion, Guard, null);
        WaitFor(() => LoverController.Instance.Lover(Companion).GetString("GuardHeroID") == Guard);
        var heroes = Player.GetHeroController();
        var team = new JsonTree();
        foreach (var (place, id) in s_team.Index())
            team[id] = JsonTree.Create("heroidu", id, "hero_pos", place);
        var guard = heroes.GetHeroByID(Guard)!;
        var bonus = LoverController.Table("hero_guard").SubTrees().Last(tier =>
            tier.Row.GetInt("lv") <= guard.GetInt("lv")
                && tier.Row.GetInt("quality") <= guard.GetInt("quality")).Row.SubTree("effect");
        Assert.True(bonus.GetInt("max_hp") > 100);
        var promised = s_team.Select(Promised).ToList();

        Player.GetMainlineController().AttackPreInfo(
            Player.GetMainlineController().GetLatestLevel(), BattleContext.CampaignPk, 1, 1, team, null);
        Check("mainline");
        var rank = 0;
        Player.GetArenaController()
            .GetArenaView(view => rank = view.GetSubJsonTreeList("pk_list")[0].GetInt("rank"), 1);
        WaitFor(() => rank > 0);
        // H14 would weaken them.
        InTransaction(tx =>
        {
            var rival = new Arena(tx.PlayerOf(1)).At(rank);
            var defence = rival.Defence;
            defence.Remove("H14");
            rival.State["defence"] = defence;
        });
        Player.GetArenaController().AttackPreInfo(rank, team, 1);
        Check("arena");
        Assert.DoesNotContain(Logged, static line => line.Kind is LogKind.Error or LogKind.Exception);

        (int, int, int, int) Promised(string id)
        {
            var hero = heroes.GetHeroByID(id)!;
            if (id == Guard)
                hero.GetSubJsonTree("n_cp")!.AddNumberic(bonus, true);
            foreach (var skill in SkillController.GetSkillList(hero))
            {
                skill["usable"] = true;
                hero.SetSubJsonTree("skill." + skill.GetString("skill_id"), skill);
            }
            return Values(HeroController.GetHeroCompleteNcp(hero, null));
        }

        void Check(string kind)
        {
            foreach (var state in (string[])[kind, "playback_general"])
            {
                WaitFor(() => Game.currentState?.name == state && Game.isBattleStart);
                var units =
                    s_team.Select(id => Game.currentBattleState!.GetHero(id, "1")!.GetCombatController()).ToList();
                Assert.Equal(promised, units.Select(unit => Values(unit.GetCombatProps())));
                Assert.All(units, static unit => Assert.Equal(unit.GetMaxHP(), unit.GetHP()));
                BattleMgr.instance.SetIsNoGraphics(true);
                WaitFor(() => Game.isBattleEnd);
                if (state == kind)
                    PlaybackMgr.instance.WatchAgain();
            }
        }

        static (int, int, int, int) Values(JsonTree props) =>
            (props.GetInt("max_hp"), props.GetInt("attack"), props.GetInt("attack_speed"),
                props.GetInt("blood_absorb"));
    }
}
