namespace Movra.Server;

/// <summary>Something that a <see cref="Transaction"/> hands out once and saves at its end.</summary>
internal interface ISaveable
{
    void Save();
}
