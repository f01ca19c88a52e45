namespace Movra.Server;

/// <summary>The kinds of ground, numbered as the map files do.</summary>
internal enum Ground : byte
{
    Plain,
    Coast,
    Province,
    Wonder,
    Edge,
    Bridge,
    Water,
    Mountain,
}
