namespace Movra.Game;

public sealed class TamselSdkBridge() : ChannelBridge<TamselSdkBridge>("tamsel");
