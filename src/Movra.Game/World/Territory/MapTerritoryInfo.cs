namespace Movra.Game;

/// <summary>All claims to one cell, by the key of the cell where the claiming building stands.</summary>
public sealed class MapTerritoryInfo
{
    public OrderedDictionary<string, MapFlagInfo> info { get; } = [];

    /// <summary>The key of the claim that owns the cell.</summary>
    public string flagId { get; set; } = "";

    public MapFlagInfo Owner => info[flagId];

    public bool isWonder => Owner.isWonder;

    public bool isActivity => Owner.isActivity;

    public string gid => Owner.gid;
}
