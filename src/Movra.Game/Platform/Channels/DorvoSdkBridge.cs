namespace Movra.Game;

public sealed class DorvoSdkBridge() : ChannelBridge<DorvoSdkBridge>("dorvo");
