using System.Text.Json.Nodes;

namespace Movra.Server;

// The campaign's levels, and the idle rewards that accumulate over time.
internal sealed partial class AttackAction
{
    private Campaign Campaign => new(Player);

    public void dungeonView() => Reply.Merge((JsonObject)Campaign.View.DeepClone());

    public void viewFormation()
    {
        Reply.Set("formation.1.order", Campaign.Team.DeepClone());
        Reply.Set("formation.6.order", new Arena(Player).Defence.DeepClone());
        Reply.Set("formation.8.order", new Arena(Player, IsAncient: true).Defence.DeepClone());
    }

    public void attackPreInfo()
    {
        if (IsForArena)
        {
            BeginArenaFight();
            return;
        }
        // If the player has chosen a hero's position, it is also the key of the hero's entry. -1 means that he keeps
        // his previous position.
        List<(string Hero, long Position)> team = [.. from entry in Form.Tree("form_json").Members()
            let position = entry.Value.Long("hero_pos")
            select (ActionForm.CheckId(entry.Value.Text("heroidu")), entry.Key == $"{position}" ? position : -1)];
        Campaign.StartFight(Form.Id("index"), team);
        Reply.Set("campList.1", CreateFighters(Player, team.ToTree()));
        ReportStamina();
    }

    /// <summary>
    /// Ends an arena fight or a campaign level. A victory in the campaign earns 3 stars if the heroes dealt at least
    /// twice the damage that they took, 2 if they dealt at least as much as they took, and otherwise 1.
    /// </summary>
    public void attack1()
    {
        if (IsForArena)
        {
            EndArenaFight();
            return;
        }
        var (level, outcome) = (Form.Id("index"), Form.Tree("attack_json"));
        var stars = outcome.Int("winner") != 1
            ? 0
            : SumOverHeroes("dmg") >= 2 * SumOverHeroes("be_dmg") ? 3
            : SumOverHeroes("dmg") >= SumOverHeroes("be_dmg") ? 2 : 1;
        Reply["item_list"] = Campaign.EndFight(level, stars);
        (Reply["win"], Reply["star"], Reply["index"]) = (Math.Sign(stars), stars, level);
        ReportStamina();

        double SumOverHeroes(string counter) => outcome.At("replay.combatStat.1.hero").Members()
            .Sum(hero => hero.Value.Double(counter + ".val"));
    }

    /// <summary>Wins a level again several times without fighting.</summary>
    public void rushDungeon()
    {
        const int MaxRuns = 100;
        Reply["item_list"] = Campaign.Sweep(Form.Id("index"), Form.Int("times", 1, MaxRuns));
        ReportStamina();
    }

    public void getBossReward() => Reply["reward_list"] = Campaign.TakeBossReward(Form.Id("index"));

    public void updateChapterFlag()
    {
        Campaign.EnterNextChapter();
        Reply["chapter"] = Campaign.View.Text("chapter");
    }

    /// <summary>
    /// Returns the idle rewards that can be collected. The request counts towards a daily task, except when the client
    /// only refreshes the rewards ("follows" is 1).
    /// </summary>
    public void viewGjBoxReward()
    {
        if (Form.Int("follows") == 0)
            Player.CountDeed(Deed.IdleReward);
        foreach (var (id, amount) in Campaign.IdleRewards.Amounts())
            Reply.Set(Player.IsCurrency(id) || id == "lord_exp" ? "gj_reward." + id : "gj_reward.item." + id, amount);
    }

    /// <summary>Collects the idle rewards.</summary>
    public void getGjBoxReward()
    {
        Campaign.CollectIdleRewards();
        Reply["gj_start_time"] = Now;
        ListsCurrenciesAsItems = true;
    }

    /// <summary>Gives the rewards of some idle time at once.</summary>
    public void getGjReward()
    {
        Campaign.CollectQuickIdleRewards();
        ListsCurrenciesAsItems = true;
    }

    private void ReportStamina() =>
        (Reply["stamina"], Reply["re_st"]) = (Player.Data.Long("stamina"), Player.Data.Long("re_st"));
}
