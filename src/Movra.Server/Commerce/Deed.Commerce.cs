namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>A deal of the day was bought.</summary>
    public const string Deal = "deal";

    /// <summary>Something was bought from the trading boat.</summary>
    public const string Ship = "ship";
}
