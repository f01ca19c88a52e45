namespace Movra.Game;

public sealed class DamaiSdkBridge : PelmoSdkBridge
{
    public static DamaiSdkBridge instance => Singleton<DamaiSdkBridge>();

    protected override bool HasExitDialog => false;
}
