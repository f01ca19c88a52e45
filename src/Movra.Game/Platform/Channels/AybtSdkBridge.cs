namespace Movra.Game;

public sealed class AybtSdkBridge : PelmoSdkBridge
{
    public static AybtSdkBridge instance => Single<AybtSdkBridge>();

    protected override bool HasExitDialog => false;
}
