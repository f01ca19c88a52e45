namespace Movra.Game;

/// <summary>Asks for a rating in the shop that the game came from.</summary>
public static class UIPingFen
{
    public static void Show() => UIShowQueueMgr.instance.ShowUI("PingFenUI", null);
}
