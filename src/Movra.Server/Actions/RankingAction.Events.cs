using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

// The rankings of events.
internal sealed partial class RankingAction : GameAction
{
    private const int EventPageSize = 50, PastRebellions = 3, TopCount = 5;

    public void dailyActivityView() => ReplyWithRanking(PeriodEvents.BoardOf(Player, Form.Id("activityId")), "score");

    public void personRankView() => ReplyWithRanking(ScoreEvents.PersonalBoard(Player), "score");

    public void expeditionActRankView() => ReplyWithRanking(ScoreEvents.ExpeditionBoard(Player), "score");

    /// <summary>
    /// Returns the best lords (type 1) or alliances (type 2) of each of the last three completed rebellions.
    /// </summary>
    public void rebelRankview()
    {
        var participantKind = Form.Int("type", Leaderboard.ByLord, Leaderboard.ByAlliance);
        var rebellions = Reply.GetOrAdd("rank_list");
        var lastNumber = (Tx.Calendar.Latest(Rebellion.Event)?.Number ?? 0)
            - (Tx.Calendar.Running(Rebellion.Event) == null ? 0 : 1);
        for (var number = lastNumber; number > Math.Max(0, lastNumber - PastRebellions); number--)
        {
            var period = Tx.Calendar.Find(Rebellion.Event, number)!.Value;
            rebellions[$"{rebellions.Count + 1}"] = new JsonObject
            {
                ["time"] = DateTimeOffset.FromUnixTimeSeconds(period.Start)
                    .ToString("yyyy-MM-dd", CultureInfo.InvariantCulture),
                ["rank"] = new JsonArray([.. Rebellion.Board(Tx, period).Top(participantKind, TopCount)]),
            };
        }
    }

    public void celebrationRankView()
    {
        var type = Form.Int("type", 1, Celebration.PurchaseContest);
        ReplyWithRanking(Celebration.RankingOf(Player, type),
            type switch { 1 => "sword", 2 => "lv", 3 => "cityLv", _ => "pay_num" });
    }

    public void PuzzleRankView()
    {
        var pictureId = Form.Id("p_id");
        ReplyWithRanking(Jigsaw.RankingOf(Player, pictureId, Form.Int("k")), "spend_time");
        foreach (var row in Reply["rank_list"]!.AsArray())
        {
            var alliance = Alliance.Find(Tx, row.Long("gid"));
            row!["spend_time"] = Jigsaw.InvertTime(Tables, pictureId, row.Long("spend_time"));
            (row["country_code"], row["unionLang"]) =
                (alliance?.Settings.Text("country_code") ?? "", alliance?.Language ?? "");
        }
        Reply["my_num"] = Themes.StateOf(Player, Jigsaw.StateKey).Long($"g_r.{pictureId}.t");
    }

    /// <summary>
    /// Returns a page of an event's ranking. The ranking of purchases replaces the players' names with numbers.
    /// </summary>
    private void ReplyWithRanking(RankingQuery ranking, string valueKey)
    {
        var count = Form.Int("page_num", 0, EventPageSize) is > 0 and var requestedCount
            ? requestedCount : EventPageSize;
        var ownStanding = Rankings.StandingOf(Tx, ranking, Player.Id);
        (Reply["my_rank"], Reply["my_num"]) = (ownStanding?.Rank ?? 0, ownStanding?.Value ?? 0);
        var standings = Rankings.Page(Tx, ranking, Math.Max(0, Form.Int("page", 0, EventPageSize) - 1) * count, count);
        Reply["rank_list"] = new JsonArray([.. standings.Select(standing =>
        {
            var row = valueKey == "pay_num"
                ? new JsonObject { ["v_uid"] = $"#{RandomExtensions.Hash(Tx.Seed, standing.ParticipantId) % 900_000 + 100_000}" }
                : LordRow(standing.ParticipantId);
            (row["rank"], row[valueKey]) = (standing.Rank, standing.Value);
            return row;
        })]);
    }

    private JsonObject LordRow(long id)
    {
        var lord = Tx.Lords.Find(id)!;
        var row = lord.Looks.DeepClone().AsObject();
        var alliance = Alliance.Find(Tx, lord.AllianceId);
        (row["uid"], row["uidk"], row["name"], row["gid"]) =
            (lord.Uidk, lord.Uidk, lord.Name, alliance is null ? "" : $"{alliance.Id}");
        (row["g_s_name"], row["g_name"], row["gSName"]) =
            (alliance?.Tag ?? "", alliance?.Name ?? "", alliance is null ? "" : $"[{alliance.Tag}]");
        return row;
    }
}
