namespace Movra.Game;

/// <summary>
/// All claims to one cell. The key of a claim is the key of the cell on which the claiming building stands.
/// </summary>
public sealed class MapTerritoryInfo
{
    public OrderedDictionary<string, MapFlagInfo> info { get; } = [];

    /// <summary>The key of the claim that decides who owns the cell.</summary>
    public string flagId { get; set; } = "";

    public MapFlagInfo Owner => info[flagId];

    public bool isWonder => Owner.isWonder;

    public bool isActivity => Owner.isActivity;

    public string gid => Owner.gid;
}
