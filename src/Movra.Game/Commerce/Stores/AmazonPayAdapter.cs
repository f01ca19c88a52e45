namespace Movra.Game;

public sealed class AmazonPayAdapter : StorePayAdapter<AmazonPayAdapter>;
