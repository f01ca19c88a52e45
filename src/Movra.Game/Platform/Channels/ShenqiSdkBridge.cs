namespace Movra.Game;

public sealed class ShenqiSdkBridge : PelmoSdkBridge
{
    public static ShenqiSdkBridge instance => Singleton<ShenqiSdkBridge>();

    protected override bool HasExitDialog => false;
}
