using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class AlliancesFeature : Feature
{
    private const int BannerCount = 20;
    private const long LongAbsence = 30 * Calendar.SecondsPerDay;

    public override int Order => -20;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS alliances (
            id INTEGER PRIMARY KEY AUTOINCREMENT, kingdom INTEGER NOT NULL, name TEXT NOT NULL, tag TEXT NOT NULL,
            leader INTEGER NOT NULL, data TEXT NOT NULL);
        """;

    /// <summary>
    /// Gives the NPC alliances their crests, and ranks their members by power. Every third alliance requires approval
    /// to join. One has an absent leader, whom the members can vote out.
    /// </summary>
    public override void InitializeWorld(Transaction tx)
    {
        var all = tx.Sql.Column<long>("SELECT id FROM alliances").ConvertAll(id => Alliance.Find(tx, id)!);
        foreach (var alliance in all)
        {
            (alliance.Settings["g_img"], alliance.Settings["wait"]) =
                ($"BAN{alliance.Id % BannerCount + 1}", alliance.Id % 3 == 0 ? 1 : 0);
            var members = tx.Sql.Column<long>(
                "SELECT id FROM lords WHERE alliance = @0 ORDER BY power DESC", alliance.Id);
            foreach (var (index, id) in members.Index())
                alliance.MemberData(id)["status"] =
                    (int)(index switch { < 4 => AllianceRank.R4, < 8 => AllianceRank.R3, < 14 => AllianceRank.R2, _ =>
                        AllianceRank.R1 });
        }
        if (all.FindLast(alliance => alliance.Kingdom == Player.StartKingdom) is { } abandoned)
            tx.Lords.Write(tx.Lords.Find(abandoned.LeaderId)! with { Seen = tx.Now - LongAbsence });
    }

    /// <summary>
    /// If the player's starting state includes an alliance rank, admits him to an alliance and moves his castle close
    /// to its leader's. Prefers alliances with room, then (if the player is to lead) those that no other player leads,
    /// and then the strongest.
    /// </summary>
    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        var tx = player.Tx;
        var rank = (AllianceRank)startingState.Int("alliance_rank");
        if (rank == AllianceRank.None)
            return;
        var alliance = Rankings.Page(tx, RankingQuery.OfAlliances("power", player.Place.Kingdom), 0, int.MaxValue)
            .Select(standing => Alliance.Find(tx, standing.ParticipantId)!)
            .MinBy(alliance => (alliance.IsFull, rank == AllianceRank.Leader && alliance.LeaderId < Lords.FirstNpcId))!;
        player.MoveTo(tx.Cells.NearestFreePlace(tx.Lords.Find(alliance.LeaderId)!.Place) ?? player.Place);
        alliance.Admit(player, rank);
    }

    /// <summary>
    /// Gives a player the alliance and rank that are stored in his own data. Older databases store them there, and
    /// <see cref="LoopbackOptions.InitialData"/> may contain them.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (player.Data.Tree("group") is not { } group
            || Alliance.Find(player.Tx, group.Long("gid")) is not { } alliance)
            return;
        var rank = (AllianceRank)Math.Max((int)AllianceRank.R1, group.Int("status"));
        group.Remove("gid");
        group.Remove("status");
        if (player.Alliance == alliance && player.AllianceRank != AllianceRank.Leader)
            alliance.SetRank(player.Id, rank);
        else
            alliance.Admit(player, rank);
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (player.Alliance is { } alliance)
            data["group"] = alliance.GetRecord(player);
    }
}
