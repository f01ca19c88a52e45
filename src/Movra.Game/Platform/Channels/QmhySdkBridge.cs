namespace Movra.Game;

public sealed class QmhySdkBridge : PelmoSdkBridge
{
    public static QmhySdkBridge instance => GetOrCreate<QmhySdkBridge>();

    protected override bool HasExitDialog => false;
}
