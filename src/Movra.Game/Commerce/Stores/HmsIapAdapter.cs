namespace Movra.Game;

public sealed class HmsIapAdapter : StorePayAdapter<HmsIapAdapter>;
