namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>A donation to the rebuilding of the ancient realm.</summary>
    public const string Rebuild = "rebuild";

    /// <summary>A wonder was won; the target is its id.</summary>
    public const string Wonder = "wonder";
}
