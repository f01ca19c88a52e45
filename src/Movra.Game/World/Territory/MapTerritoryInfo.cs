namespace Movra.Game;

/// <summary>All claims on one cell, by the key of the cell that each comes from.</summary>
public sealed class MapTerritoryInfo
{
    public OrderedDictionary<string, MapFlagInfo> info { get; } = [];

    /// <summary>The claim that owns the cell.</summary>
    public string flagId { get; set; } = "";

    public MapFlagInfo Owner => info[flagId];

    public bool isWonder => Owner.isWonder;

    public bool isActivity => Owner.isActivity;

    public string gid => Owner.gid;
}
