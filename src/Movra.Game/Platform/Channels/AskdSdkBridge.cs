namespace Movra.Game;

public sealed class AskdSdkBridge : PelmoSdkBridge
{
    public static AskdSdkBridge instance => Single<AskdSdkBridge>();

    public override string GetLoginPlatformName() => "askd";
}
