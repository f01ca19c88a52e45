namespace Movra.Game;

public sealed class AskdSdkBridge : PelmoSdkBridge
{
    public static AskdSdkBridge instance => Singleton<AskdSdkBridge>();

    public override string GetLoginPlatformName() => "askd";
}
