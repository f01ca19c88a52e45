namespace Movra.Packer.Maps;

/// <summary>
/// The settings from which a world map is generated. They come from "maps" in content/maps/maps.json, where comments
/// explain them.
/// </summary>
public sealed record MapSettings(int Seed, string[] Islands, string Wonders, int Province, string? Table, string? Grid,
    string? WondersAs);
