namespace Movra.Game;

public sealed class AliPayAdapter : StorePayAdapter<AliPayAdapter>;
