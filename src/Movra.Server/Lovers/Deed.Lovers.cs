namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>A choice made in a street story.</summary>
    public const string StreetEvent = "street_event";

    public const string ChildName = "child_name";
}
