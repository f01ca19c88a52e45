namespace Movra.Game;

/// <summary>Sends the requests of the arenas, and stores the player's remaining attacks and his reward.</summary>
public partial class ArenaController : XActorBehaviour
{
    /// <summary>
    /// Returns the price in diamonds of the additional attack with the given number; -1 if it can't be bought. The
    /// numbers start at 1 each day.
    /// </summary>
    public static int GetBuyTimesPrice(int buyTimes)
    {
        foreach (var (_, value) in ConfigManager.GetConfig("cross_arena_buy") ?? JsonTree.Empty)
            if (value is JsonTree row && row.GetInt("min") <= buyTimes && buyTimes <= row.GetInt("max"))
                return row.GetInt("price");
        return -1;
    }
}
