namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>Donating to the rebuilding of the ancient realm.</summary>
    public const string Rebuild = "rebuild";

    /// <summary>Winning a wonder as the leader of its garrison; the target is the wonder's id.</summary>
    public const string Wonder = "wonder";
}
