namespace Movra.Game;

/// <summary>A run of tile ids of a map file; its properties are by the id less <paramref name="firstgid"/>.</summary>
public readonly record struct TileSet(string name, int firstgid, int tilecount, JsonTree? tileproperties);
