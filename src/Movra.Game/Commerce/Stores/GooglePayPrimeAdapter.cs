namespace Movra.Game;

public sealed class GooglePayPrimeAdapter : StorePayAdapter<GooglePayPrimeAdapter>;
