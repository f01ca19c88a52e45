namespace Movra.Game;

public sealed class QmhySdkBridge : PelmoSdkBridge
{
    public static QmhySdkBridge instance => Singleton<QmhySdkBridge>();

    protected override bool HasExitDialog => false;
}
