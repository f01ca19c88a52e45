using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player's progress through the levels of the campaign. Clients fight the battles; the server checks that a fight is
/// allowed, and rewards each victory once.
/// </summary>
internal sealed partial record Campaign(Player Player)
{
    private const int TeamSize = 5, PositionCount = 9, Claimed = 2;
    private const string FirstLevel = "BR1_1", SweepTicket = "BS1";

    /// <summary>The player's progress in the form that clients keep as "dungeonView".</summary>
    public JsonObject View => Player.Data.GetOrAdd("dungeonView");

    /// <summary>The last team: the positions of its heroes, by their ids.</summary>
    public JsonObject Team => Player.ServerData.GetOrAdd("campaign.team");

    /// <summary>How many levels the player has won.</summary>
    public int LevelsWon => LastWonLevel.Int("sort");

    private GameTables Tables => Player.Tables;

    private JsonNode? LastWonLevel => Tables["barrier"][View.Text("dungeon")];

    private JsonNode? NextLevel => Tables["barrier"][LastWonLevel is null ? FirstLevel : LastWonLevel.Text("next_id")];

    /// <summary>Starts a fight for a level. An earlier fight that hasn't been ended no longer counts.</summary>
    /// <param name="team">The heroes and their positions. With -1, a hero keeps the position that he had in the
    /// previous team.</param>
    public void StartFight(string level, List<(string Hero, long Position)> team)
    {
        if (team.Count is < 1 or > TeamSize || team.DistinctBy(member => member.Hero).Count() < team.Count
            || team.Any(member => Player.FindHero(member.Hero) is null || member.Position is < -1 or >= PositionCount))
            throw RefusalException.Impossible();
        if (level != NextLevel.Text("id"))
            CheckRepeat(level, 1);
        else if (NextLevel.Text("chapter") != View.Text("chapter")
            || Player.FinishedLevel(Player.CastleSlot) < NextLevel.Int("lord_lv"))
            throw new RefusalException("copy_notOpen");
        var previousTeam = Team;
        Player.ServerData.Set("campaign.team", team.Select(member =>
            (member.Hero, member.Position < 0 && previousTeam.ContainsKey(member.Hero)
                ? previousTeam.Long(member.Hero) : member.Position))
                .ToTree());
        Player.ServerData.Set("campaign.fight", level);
    }

    /// <summary>Ends the fight that was started, and rewards a victory.</summary>
    /// <param name="stars">The stars that the victory has earned; 0 for a defeat.</param>
    /// <returns>The goods that the player has won; empty after a defeat.</returns>
    public JsonObject EndFight(string level, int stars)
    {
        if (level == "" || Player.ServerData.Text("campaign.fight") != level)
            throw RefusalException.Impossible();
        Player.ServerData.Drop("campaign.fight");
        Player.CountDeed(Deed.CampaignFight);
        if (stars == 0)
            return [];
        Player.CountDeed(Deed.CampaignWon);
        var reward = Tables["barrier_reward"][level];
        var bestStars = View.Int("star." + level);
        if (level == NextLevel.Text("id"))
            AdvanceTo(level);
        else
            ChargeRepeat(level, 1);
        View.Set("star." + level, Math.Max(bestStars, stars));
        var loot = LootOf(level);
        foreach (var (id, amount) in (bestStars == 0 ? reward.At("first").Amounts() : [])
            .Append(("HEP", reward.Long("hero_exp"))))
            loot[id] = loot.Long(id) + amount;
        Player.Gain(loot);
        Player.AddLordExp(reward.Long("lord_exp"));
        return loot;
    }

    /// <summary>
    /// Wins a level again the given number of times without fighting, for stamina and tickets. Clients subtract the
    /// tickets themselves.
    /// </summary>
    /// <returns>For each win, the goods and the lord's experience.</returns>
    public JsonArray Sweep(string level, int times)
    {
        CheckRepeat(level, times);
        if (View.Int("star." + level) == 0)
            throw new RefusalException("level_win_first");
        ChargeRepeat(level, times);
        Player.ChangeGoodsSilently(SweepTicket, -times);
        var reward = Tables["barrier_reward"][level];
        var wins = new JsonArray();
        for (var i = 0; i < times; i++)
        {
            var win = LootOf(level);
            Player.Gain(win);
            var previousExp = Player.Data.Long("lord.exp");
            Player.AddLordExp(reward.Long("lord_exp"));
            win["lord_exp"] = Player.Data.Long("lord.exp") - previousExp;
            wins.Add(win);
        }
        Player.ChangeGoods("HEP", times * reward.Long("hero_exp"));
        Player.CountDeed(Deed.CampaignFight, times);
        Player.CountDeed(Deed.CampaignWon, times);
        return wins;
    }

    public JsonObject TakeBossReward(string level)
    {
        if (Tables["barrier_reward"][level].Tree("boss") is not { Count: > 0 } reward || View.Int("star." + level) == 0
            || View.Int("boss_reward." + level) == Claimed)
            throw RefusalException.Impossible();
        View.Set("boss_reward." + level, Claimed);
        Player.Gain(reward);
        return (JsonObject)reward.DeepClone();
    }

    /// <summary>Moves the player on to the chapter of the next level.</summary>
    public void EnterNextChapter() => View["chapter"] = NextLevel?.Text("chapter") ?? View.Text("chapter");

    private void AdvanceTo(string level)
    {
        // Saves what has accumulated so far, because the new level changes the hourly rewards.
        if (LastWonLevel is null)
            View["gj_start_time"] = Player.Now;
        else
            SaveIdleRewards();
        (View["dungeon"], Player.ServerData["pass_time"]) = (level, Player.Now);
    }

    private JsonObject LootOf(string level) =>
        Tables["barrier_reward"][level].At("reward").Members()
            .Select(drop => (drop.Value.Text("item"), drop.Value.Long("num"))).ToTree();

    private void CheckRepeat(string level, int times)
    {
        var row = Tables["barrier"][level] ?? Tables["barrier_elite"][level] ?? throw RefusalException.Impossible();
        if (row.Int("sort") > LevelsWon)
            throw new RefusalException("copy_notOpen");
        var chapterType = Tables["barrier_chapter"][row.Text("chapter")].Text("type");
        if (View.Int($"dayoff.no_.{level}.num") + times > Tables["barrier_general"][chapterType].Int("free_time"))
            throw new RefusalException("msg_code_812");
        Player.ChangeStamina(0);
        if (Player.Data.Long("stamina") < times * Tables["barrier_reward"][level].Long("P_win"))
            throw new RefusalException("level_no_stamina");
    }

    private void ChargeRepeat(string level, int times)
    {
        Player.ChangeStamina(-times * Tables["barrier_reward"][level].Long("P_win"));
        View.Set($"dayoff.no_.{level}.num", View.Int($"dayoff.no_.{level}.num") + times);
    }
}
