using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Tells a client that stays signed in of the kingdom's events, which are announced, begin and end at midnight, and of
/// the stages of the ancient realm.
/// </summary>
internal sealed class Herald : Feature
{
    private const string Told = "heralded";

    public override void AddLoginData(Player player, JsonObject data) => player.Own[Told] = News(player.Turn);

    public override void OnConnected(Player player) => Proclaim(player);

    [Due]
    private static void HeraldDay(Turn turn, string id)
    {
        if (turn.Services.Sockets.IsConnected(Player.IdOf(id)))
            Proclaim(turn.PlayerOf(Player.IdOf(id)));
    }

    private static void Proclaim(Player player)
    {
        var (midnight, stage) =
            (Calendar.DayStart(player.Now) + Calendar.Day, AncientRealm.StageOf(player.Turn).Next);
        player.Turn.Agenda.Set(
            nameof(HeraldDay), player.Id, stage > player.Now ? Math.Min(midnight, stage) : midnight);
        if (News(player.Turn) is var news && news == player.Own.Text(Told))
            return;
        player.Own[Told] = news;
        player.PushProperty("ancientView", AncientRealm.View(player));
        player.PushProperty("crossWarView", CrossWar.IsKnown(player.Turn) ? CrossWar.View(player) : []);
        player.PushProperty("kingdomActivity", KingdomActivities.View(player));
    }

    private static string News(Turn turn) => string.Join(
        ' ', AncientRealm.Known(turn)?.Id, turn.Calendar.Running(AncientRealm.Event)?.Id,
        AncientRealm.StageOf(turn).Number,
        CrossWar.IsKnown(turn) ? CrossWar.Shown(turn)?.Id : "", turn.Calendar.Running(KingdomActivities.Event)?.Id);
}
