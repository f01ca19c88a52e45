namespace Movra.Game;

/// <summary>A unit's look and health bar.</summary>
public class AvatarController : XBattleSmartBehaviour
{
    private const string FlyingNumber = "cssRoot/flow_buf";

    /// <summary>Lists what units show over their heads, and makes some of it in advance.</summary>
    public static void GetPreLoadResource(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads, int count)
    {
        preloads[FlyingNumber] = WaitForLoadLevel.enProloadTypes.Template;
        preloads["cssRoot/Hud"] = WaitForLoadLevel.enProloadTypes.Template;
        UIObjectPool.instance.PreAllocate(FlyingNumber, Math.Clamp(6 * count, 20, 80));
    }
}
