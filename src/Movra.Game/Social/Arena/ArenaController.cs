namespace Movra.Game;

/// <summary>The arena.</summary>
public partial class ArenaController : XActorBehaviour
{
    /// <summary>The diamonds that a day's n-th further attempt costs; -1 when it can't be bought.</summary>
    public static int GetBuyTimesPrice(int buyTimes)
    {
        foreach (var (_, value) in ConfigManager.GetConfig("cross_arena_buy") ?? JsonTree.Empty)
            if (value is JsonTree row && row.GetInt("min") <= buyTimes && buyTimes <= row.GetInt("max"))
                return row.GetInt("price");
        return -1;
    }
}
