namespace Movra.Game;

public sealed class QmhySdkBridge : PelmoSdkBridge
{
    public static QmhySdkBridge instance => Single<QmhySdkBridge>();

    protected override bool HasExitDialog => false;
}
