namespace Movra.Game;

/// <summary>Sends the requests of the arenas and keeps the player's attacks and rewards.</summary>
public partial class ArenaController : XActorBehaviour
{
    /// <summary>
    /// Returns the price in diamonds of the given additional attempt of the day; -1 if it can't be bought.
    /// </summary>
    public static int GetBuyTimesPrice(int buyTimes)
    {
        foreach (var (_, value) in ConfigManager.GetConfig("cross_arena_buy") ?? JsonTree.Empty)
            if (value is JsonTree row && row.GetInt("min") <= buyTimes && buyTimes <= row.GetInt("max"))
                return row.GetInt("price");
        return -1;
    }
}
