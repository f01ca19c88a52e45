namespace Movra.Game;

public sealed class ShenqiSdkBridge : PelmoSdkBridge
{
    public static ShenqiSdkBridge instance => Single<ShenqiSdkBridge>();

    protected override bool HasExitDialog => false;
}
