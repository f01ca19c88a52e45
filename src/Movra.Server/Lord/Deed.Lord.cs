namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>A piece of the lord's equipment, new or advanced; the target is what it becomes.</summary>
    public const string Forge = "forge";

    /// <summary>The target is the gem.</summary>
    public const string Inlay = "inlay";
}
