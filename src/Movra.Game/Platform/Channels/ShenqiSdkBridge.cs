namespace Movra.Game;

public sealed class ShenqiSdkBridge : PelmoSdkBridge
{
    public static ShenqiSdkBridge instance => GetOrCreate<ShenqiSdkBridge>();

    protected override bool HasExitDialog => false;
}
