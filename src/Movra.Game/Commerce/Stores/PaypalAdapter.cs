namespace Movra.Game;

public sealed class PaypalAdapter : StorePayAdapter<PaypalAdapter>;
