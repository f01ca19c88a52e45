using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Keeps connected clients informed about the ancient realm, the war between kingdoms and the festival. Checks for news
/// when a client connects, when its player's castle rises, when the ancient realm completes a rebuilding stage or a
/// kingdom chooses its colour there, and at midnight, when these events are announced, begin and end.
/// </summary>
internal sealed class Herald : Feature
{
    /// <summary>
    /// The key of the news that the player's client knows. Removed if the client may have missed messages: it then gets
    /// the news again.
    /// </summary>
    public const string LastNews = "heralded";

    public override void AddLoginData(Player player, JsonObject data) =>
        player.ServerData[LastNews] = DescribeNews(player);

    public override void OnConnected(Player player) => PushNews(player);

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed == Deed.Build && target == "B1" && player.Tx.Services.Sockets.IsConnected(player.Id))
            PushNews(player);
    }

    /// <summary>
    /// Pushes the data of all three events if anything is new since the login or the last push, and schedules the next
    /// check.
    /// </summary>
    public static void PushNews(Player player)
    {
        var (midnight, stage) =
            (Calendar.DayStart(player.Now) + Calendar.SecondsPerDay, AncientRealm.GetRebuildingStage(player.Tx).Next);
        player.Tx.Scheduler.Schedule(
            nameof(HeraldDay), player.Id, stage > player.Now ? Math.Min(midnight, stage) : midnight);
        if (DescribeNews(player) is var news && news == player.ServerData.Text(LastNews))
            return;
        player.ServerData[LastNews] = news;
        player.PushProperty("ancientView", AncientRealm.View(player));
        player.PushProperty("crossWarView", CrossWar.IsAnnounced(player.Tx) ? CrossWar.View(player) : []);
        player.PushProperty("kingdomActivity", KingdomActivities.View(player));
    }

    [Scheduled]
    private static void HeraldDay(Transaction tx, string id)
    {
        if (tx.Services.Sockets.IsConnected(Player.IdOf(id)))
            PushNews(tx.GetPlayer(Player.IdOf(id)));
    }

    private static string DescribeNews(Player player)
    {
        var tx = player.Tx;
        return string.Join(
            ' ', AncientRealm.AnnouncedPeriod(tx)?.Id, tx.Calendar.Running(AncientRealm.Event)?.Id,
            AncientRealm.GetRebuildingStage(tx).Number, AncientRealm.ColourOf(tx, player.Home.Kingdom),
            AncientRealm.IsVisibleTo(player), CrossWar.IsAnnounced(tx) ? CrossWar.ShownPeriod(tx)?.Id : "",
            tx.Calendar.Running(KingdomActivities.Event)?.Id);
    }
}
