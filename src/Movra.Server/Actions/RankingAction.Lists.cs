using System.Text.Json.Nodes;

namespace Movra.Server;

// The permanent rankings, each with a code. Some cover the player's home kingdom, others all kingdoms or only his
// friends.
internal sealed partial class RankingAction
{
    private const int MaxPageSize = 200;

    // The campaign level that a lord has reached. For NPCs without a stored level, it is estimated from the castle's
    // level.
    private const string CampaignLevelSql = "coalesce(looks ->> 'pass', min(55, 2 * (castle - 1)))";

    private static readonly string[] s_menuCodes =
        ["1", "2", "4", "5", "6", "7", "9", "10", "11", "12", "13", "14", "15", "16", "18", "19", "20", "21", "22"];

    public void rankView()
    {
        var (code, page, size) =
            (Form.Id("type"), Form.Int("page", 1, MaxPageSize), Form.Int("page_num", 1, MaxPageSize));
        var (ranking, _, isOfAlliances) = RankingFor(code);
        Reply["rank_list"] = new JsonArray(
            [.. Rankings.Page(Tx, ranking, (page - 1) * size, size).Select(standing => CreateRow(code, standing))]);
        Reply["my_rank"] = Rankings.StandingOf(Tx, ranking, isOfAlliances ? Player.AllianceId : Player.Id)?.Rank ?? 0;
        var total = Sql.Value<long>($"SELECT COUNT(*) FROM ({ranking.Sql})", ranking.Parameter0, ranking.Parameter1);
        (Reply["page"], Reply["page_max"], Reply["total"]) = (page, (total + size - 1) / size, total);
    }

    public void rankTopView()
    {
        foreach (var code in s_menuCodes)
            if (Rankings.Page(Tx, RankingFor(code).List, 0, 1) is [var first])
                Reply.Set("list." + code, CreateRow(code, first));
        if (Tx.Calendar.Latest(CrossWar.Event) is not { } war)
            return;
        for (var type = 1; type <= CrossWarAction.RankingCount; type++)
            Reply.Set($"cross_war_list.{type}",
                CrossWarAction.RankingOf(Player, war, type)["rank_list"]!.AsArray().FirstOrDefault()?.DeepClone());
    }

    private (RankingQuery List, string Value, bool IsOfAlliances) RankingFor(string code)
    {
        var kingdom = code is "1" or "2" or "4" or "5" or "13" or "15" or "16" ? Player.Home.Kingdom : 0;
        return code switch
        {
            "1" or "6" or "18" => (RankingQuery.OfLords("power", kingdom), "sword", false),
            "2" or "7" or "19" => (RankingQuery.OfLords("kills", kingdom), "kill", false),
            "13" or "14" or "22" => (RankingQuery.OfLords(CampaignLevelSql, kingdom), "pass", false),
            "15" => (RankingQuery.OfLords("castle", kingdom), "lv", false),
            "4" or "9" or "20" => (RankingQuery.OfAlliances("power", kingdom), "g_sword", true),
            "5" or "10" or "21" => (RankingQuery.OfAlliances("kills", kingdom), "kill", true),
            "11" => (AmongFriends("power"), "sword", false),
            "12" => (AmongFriends("kills"), "kill", false),
            "3" or "17" => (new Arena(Player, IsAncient: code == "17").Ladder, "ladder", false),
            "16" => (new(
                "SELECT alliance AS who, COUNT(*) AS value FROM cells WHERE kingdom = @0 AND kind = @1 AND alliance <> 0 GROUP BY alliance",
                kingdom, (int)CellKind.Flag), "flag_num", true),
            _ => throw RefusalException.Impossible(),
        };

        RankingQuery AmongFriends(string column) => new(
            $"SELECT id AS who, {column} AS value FROM lords WHERE id = @0 OR id IN (SELECT friend FROM friends WHERE player = @0)",
            Player.Id, 0);
    }

    private JsonObject CreateRow(string code, Standing standing)
    {
        var (_, valueKey, isOfAlliances) = RankingFor(code);
        var alliance = isOfAlliances ? Alliance.Find(Tx, standing.ParticipantId) : null;
        var lord = Tx.Lords.Find(alliance?.LeaderId ?? standing.ParticipantId)!;
        var row = lord.Card();
        (row["uid"], row["kid"], row["sword"], row["rank"]) =
            (lord.Uidk, lord.HomeKingdom, lord.Power, standing.Rank);
        (row[valueKey], row["country_code"]) =
            (standing.Value, alliance?.Settings.Text("country_code") ?? lord.FlagCodeOf(Tx));
        if (valueKey is "pass" or "lv")
            row["time"] = lord.Looks.Long(valueKey + "_time") is > 0 and var since
                ? since
                : lord.IsNpc ? lord.Seen : 0;
        if ((alliance ?? Alliance.Find(Tx, lord.AllianceId)) is { } shownAlliance)
            (row["gid"], row["gName"], row["gSName"]) = ($"{shownAlliance.Id}", shownAlliance.Name, shownAlliance.Tag);
        if (alliance != null)
            (row["cu_name"], row["g_img"]) = (lord.Name, alliance.Settings["g_img"]?.ToString() ?? "BAN1");
        row["lang"] = alliance?.Language ?? "";
        return row;
    }
}
