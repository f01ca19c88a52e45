namespace Movra.Game;

/// <summary>
/// A range of tile ids in a map file. The properties of a tile are stored under its id minus
/// <paramref name="firstgid"/>.
/// </summary>
public readonly record struct TileSet(string name, int firstgid, int tilecount, JsonTree? tileproperties);
