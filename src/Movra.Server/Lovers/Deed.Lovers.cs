namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>A choice was made in a story of the street.</summary>
    public const string StreetEvent = "street_event";

    public const string ChildName = "child_name";
}
