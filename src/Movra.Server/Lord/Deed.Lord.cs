namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>
    /// Forging or advancing a piece of the lord's equipment; the target is the id of the resulting piece.
    /// </summary>
    public const string Forge = "forge";

    /// <summary>Socketing a gem in a piece of equipment; the target is the gem.</summary>
    public const string Inlay = "inlay";
}
