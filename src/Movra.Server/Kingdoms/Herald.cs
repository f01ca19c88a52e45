using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Keeps connected clients informed about the ancient realm, the war between kingdoms and the festival. Checks for news
/// when a client connects, when the ancient realm completes a rebuilding stage, and at midnight, because these events
/// are announced, begin and end only then.
/// </summary>
internal sealed class Herald : Feature
{
    private const string LastNews = "heralded";

    public override void AddLoginData(Player player, JsonObject data) =>
        player.ServerData[LastNews] = DescribeNews(player.Tx);

    public override void OnConnected(Player player) => PushNews(player);

    [Scheduled]
    private static void HeraldDay(Transaction tx, string id)
    {
        if (tx.Services.Sockets.IsConnected(Player.IdOf(id)))
            PushNews(tx.GetPlayer(Player.IdOf(id)));
    }

    /// <summary>
    /// Pushes the data of all three events if anything is new since the login or the last push, and schedules the next
    /// check.
    /// </summary>
    private static void PushNews(Player player)
    {
        var (midnight, stage) =
            (Calendar.DayStart(player.Now) + Calendar.SecondsPerDay, AncientRealm.GetRebuildingStage(player.Tx).Next);
        player.Tx.Scheduler.Schedule(
            nameof(HeraldDay), player.Id, stage > player.Now ? Math.Min(midnight, stage) : midnight);
        if (DescribeNews(player.Tx) is var news && news == player.ServerData.Text(LastNews))
            return;
        player.ServerData[LastNews] = news;
        player.PushProperty("ancientView", AncientRealm.View(player));
        player.PushProperty("crossWarView", CrossWar.IsAnnounced(player.Tx) ? CrossWar.View(player) : []);
        player.PushProperty("kingdomActivity", KingdomActivities.View(player));
    }

    private static string DescribeNews(Transaction tx) => string.Join(
        ' ', AncientRealm.AnnouncedPeriod(tx)?.Id, tx.Calendar.Running(AncientRealm.Event)?.Id,
        AncientRealm.GetRebuildingStage(tx).Number,
        CrossWar.IsAnnounced(tx) ? CrossWar.ShownPeriod(tx)?.Id : "", tx.Calendar.Running(KingdomActivities.Event)?.Id);
}
