using System.Text.Json.Nodes;

namespace Movra.Server;

// The levels of the campaign, and what gathers between them.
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
        // Heroes are listed by their position, or counted when they have none.
        List<(string Hero, long Position)> team = [.. from place in Form.Tree("form_json").Members()
            let position = place.Value.Long("hero_pos")
            select (ActionForm.CheckId(place.Value.Text("heroidu")), place.Key == $"{position}" ? position : -1)];
        Campaign.Begin(Form.Id("index"), team);
        Reply.Set("campList.1", Fighters(Player, team.ToTree()));
        TellStamina();
    }

    /// <summary>The more of their life the heroes have kept, the more stars.</summary>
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
            : Sum("dmg") >= 2 * Sum("be_dmg") ? 3 : Sum("dmg") >= Sum("be_dmg") ? 2 : 1;
        Reply["item_list"] = Campaign.End(level, stars);
        (Reply["win"], Reply["star"], Reply["index"]) = (Math.Sign(stars), stars, level);
        TellStamina();

        double Sum(string counter) => outcome.At("replay.combatStat.1.hero").Members()
            .Sum(hero => hero.Value.Double(counter + ".val"));
    }

    public void rushDungeon()
    {
        const int MostRuns = 100;
        Reply["item_list"] = Campaign.Sweep(Form.Id("index"), Form.Int("times", 1, MostRuns));
        TellStamina();
    }

    public void getBossReward() => Reply["reward_list"] = Campaign.TakeBossReward(Form.Id("index"));

    public void updateChapterFlag()
    {
        Campaign.MoveOn();
        Reply["chapter"] = Campaign.View.Text("chapter");
    }

    /// <summary>Clients count the look into the chest for the day's task.</summary>
    public void viewGjBoxReward()
    {
        if (Form.Int("follows") == 0)
            Player.CountDeed(Deed.IdleReward);
        foreach (var (id, amount) in Campaign.Gathered.Amounts())
            Reply.Set(Player.IsCurrency(id) || id == "lord_exp" ? "gj_reward." + id : "gj_reward.item." + id, amount);
    }

    public void getGjBoxReward()
    {
        Campaign.Collect();
        Reply["gj_start_time"] = Now;
        CurrenciesAsItems = true;
    }

    public void getGjReward()
    {
        Campaign.CollectQuickly();
        CurrenciesAsItems = true;
    }

    private void TellStamina() =>
        (Reply["stamina"], Reply["re_st"]) = (Player.Data.Long("stamina"), Player.Data.Long("re_st"));
}
