namespace Movra.Game;

public sealed class X7sySDKBridge() : ChannelBridge<X7sySDKBridge>("x7sy");
