namespace Movra.Server;

/// <summary>The kinds of ground, numbered as in the map files.</summary>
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
