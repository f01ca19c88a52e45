namespace Movra.Game;

public sealed class YuedqSdkBridge() : ChannelBridge<YuedqSdkBridge>("yuedongquan");
