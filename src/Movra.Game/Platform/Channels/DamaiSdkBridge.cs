namespace Movra.Game;

public sealed class DamaiSdkBridge() : ChannelBridge<DamaiSdkBridge>("damai");
