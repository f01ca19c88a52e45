namespace Movra.Game;

public sealed class ShenqiSdkBridge() : ChannelBridge<ShenqiSdkBridge>("shenqi");
