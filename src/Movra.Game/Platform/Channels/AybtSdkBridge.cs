namespace Movra.Game;

public sealed class AybtSdkBridge() : ChannelBridge<AybtSdkBridge>("aybt");
