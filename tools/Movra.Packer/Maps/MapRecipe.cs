namespace Movra.Packer.Maps;

/// <summary>One entry of "maps" in content/maps/maps.json, which explains the members.</summary>
public sealed record MapRecipe(int Seed, string[] Islands, string Wonders, int Province, string? Table, string? Grid,
    string? WondersAs);
