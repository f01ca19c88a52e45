namespace Movra.Game;

/// <summary>A unit's animation states.</summary>
public class AnimationController : XBattleSmartBehaviour
{
    /// <summary>Clips come with their models.</summary>
    public static void GetPreLoadResources(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
    }
}
