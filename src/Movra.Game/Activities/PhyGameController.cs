namespace Movra.Game;

/// <summary>The physics puzzle.</summary>
public class PhyGameController : XSmartBehaviour
{
    /// <summary>Whether the puzzle is being played.</summary>
    public static bool IsPhyGaming { get; set; }
}
