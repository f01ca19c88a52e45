namespace Movra.Game;

public sealed class OneStorePayAdapte : StorePayAdapter<OneStorePayAdapte>;
