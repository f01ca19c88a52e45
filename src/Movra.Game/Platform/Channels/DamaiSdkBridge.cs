namespace Movra.Game;

public sealed class DamaiSdkBridge : PelmoSdkBridge
{
    public static DamaiSdkBridge instance => Single<DamaiSdkBridge>();

    protected override bool HasExitDialog => false;
}
