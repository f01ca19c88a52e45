namespace Movra.Game;

public sealed class AybtSdkBridge : PelmoSdkBridge
{
    public static AybtSdkBridge instance => Singleton<AybtSdkBridge>();

    protected override bool HasExitDialog => false;
}
