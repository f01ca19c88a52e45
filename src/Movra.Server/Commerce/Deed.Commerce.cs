namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>Buying a daily deal.</summary>
    public const string DailyDeal = "deal";

    /// <summary>Buying an offer of the trading boat.</summary>
    public const string BoatPurchase = "ship";
}
