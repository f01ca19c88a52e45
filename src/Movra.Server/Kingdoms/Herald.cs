using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Notifies connected clients when an event of the kingdom is announced, begins or ends, which always happens at
/// midnight, and when the ancient realm completes a rebuilding stage.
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
            PushNews(tx.PlayerOf(Player.IdOf(id)));
    }

    private static void PushNews(Player player)
    {
        var (midnight, stage) =
            (Calendar.DayStart(player.Now) + Calendar.Day, AncientRealm.StageOf(player.Tx).Next);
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
        AncientRealm.StageOf(tx).Number,
        CrossWar.IsAnnounced(tx) ? CrossWar.ShownPeriod(tx)?.Id : "", tx.Calendar.Running(KingdomActivities.Event)?.Id);
}
