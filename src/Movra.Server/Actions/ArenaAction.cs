using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class ArenaAction : GameAction
{
    private Arena Arena => Arena.Of(Player, Form);

    public void view()
    {
        if (!Arena.IsOpen)
        {
            Reply["close_time"] = Now;
            return;
        }
        Arena.Enter();
        var state = Arena.State;
        Reply["my_info"] = new JsonObject
        {
            ["attack_num"] = Arena.AttacksLeft, ["buy_num"] = state.Int("bought"), ["rank"] = Arena.Rank,
            ["history_rank"] = state.Int("best"), ["name"] = Player.Name, ["sword"] = Arena.Power,
        };
        Reply.GetOrAdd("my_info").Merge(Profile.Outfit(Player));
        (Reply["last_rank"], Reply["reward_fn"]) = (state.Text("last_rank"), state.Int("reward_fn"));
        Reply["rank_time"] = Calendar.DayStart(Now) + Calendar.SecondsPerDay - Now;
        ListRivals();
    }

    public void refreshRank()
    {
        Arena.Enter();
        Arena.RefreshRivals();
        ListRivals();
    }

    public void buyTimes()
    {
        Arena.BuyAttempts(Form.Int("num", 1, Arena.Rules.Int("buy_limit_num")));
        Reply["attack_num"] = Arena.AttacksLeft;
    }

    /// <summary>Claims the reward for the player's rank.</summary>
    public void getRankReward()
    {
        Arena.TakeReward();
        ListsCurrenciesAsItems = true;
    }

    public void pkLog() =>
        (Reply["arenaLog"], Reply["top3_log"], Reply["new10_log"]) =
            (GetFightLog("@0 IN (attacker, defender)", 30), GetFightLog("place <= 3", 10), GetFightLog("1", 10));

    private JsonArray GetFightLog(string condition, int max) => [.. Sql
        .All($"SELECT id, entry FROM {Arena.Name}_log WHERE {condition} ORDER BY id DESC LIMIT @1", Player.Id, max)
        .Select(row =>
        {
            var entry = SqlSession.ParseJson(row[1]);
            // Negates the ids of fights in the ancient arena. Clients request a replay by this key alone, and each
            // arena has ids of its own.
            entry["pk_key"] = $"{(Arena.IsAncient ? "-" : "")}{row[0]}";
            return entry;
        })];

    private void ListRivals()
    {
        Reply["refresh_time"] = Math.Max(0, Arena.State.Long("refresh_end") - Now);
        Reply["pk_list"] = new JsonArray([.. Arena.State["rivals"].Amounts().Select(entry =>
        {
            var opponent = Arena.OpponentAt((int)entry.Amount);
            var lord = LordSummary.Of(opponent.Player);
            var row = lord.Card();
            (row["rank"], row["lv"]) = (entry.Amount, lord.Level);
            (row["sword"], row["country_code"]) = (opponent.Power, lord.FlagCodeOf(Tx));
            row.Merge(Profile.Outfit(opponent.Player));
            // Gives an NPC with the player's avatar a costume, so that the two don't look alike.
            if (lord.IsNpc && row.Text("head") == Player.Data.Text("lord.head"))
                row["fashion_id"] = $"F{lord.Id % 3 + 1}1";
            return row;
        })]);
    }
}
