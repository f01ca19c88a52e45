namespace Movra.Game;

public sealed class AskdSdkBridge() : ChannelBridge<AskdSdkBridge>("askd");
