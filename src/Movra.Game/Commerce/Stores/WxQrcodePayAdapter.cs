namespace Movra.Game;

public sealed class WxQrcodePayAdapter : StorePayAdapter<WxQrcodePayAdapter>;
