/*
 * Follows PelmoSdkBridge throughout, except that it names its login platform "askd".
 */
namespace Movra.Game;

public sealed class AskdSdkBridge : PelmoSdkBridge
{
    public static AskdSdkBridge instance => GetOrCreate<AskdSdkBridge>();

    public override string GetLoginPlatformName() => "askd";
}
