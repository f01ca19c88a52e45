namespace Movra.Game;

public sealed class AyouxibtSdkBridge() : ChannelBridge<AyouxibtSdkBridge>("ayouxibt");
