namespace Movra.Game;

public sealed class AliPay2Adapter : StorePayAdapter<AliPay2Adapter>;
