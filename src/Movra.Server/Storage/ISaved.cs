namespace Movra.Server;

/// <summary>Something that a <see cref="Turn"/> hands out once and saves at its end.</summary>
internal interface ISaved
{
    void Save();
}
