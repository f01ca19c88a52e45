namespace Movra.Game;

public sealed class YuedqSdkBridge : PelmoSdkBridge
{
    public static YuedqSdkBridge instance => GetOrCreate<YuedqSdkBridge>();
}
