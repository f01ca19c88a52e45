namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>Buying a daily deal.</summary>
    public const string Deal = "deal";

    /// <summary>Buying an offer of the trading boat.</summary>
    public const string Ship = "ship";
}
