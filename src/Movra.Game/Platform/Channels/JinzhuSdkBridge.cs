namespace Movra.Game;

public sealed class JinzhuSdkBridge : IChannelBridge
{
    public string GetLoginPlatformName() => "jinzhu";
}
