namespace Movra.Game;

public sealed class BtSdkBridge() : ChannelBridge<BtSdkBridge>("bt");
