namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>A donation for the rebuilding of the ancient realm.</summary>
    public const string Rebuild = "rebuild";

    /// <summary>The capture of a wonder; the target is the wonder's id.</summary>
    public const string Wonder = "wonder";
}
