namespace Movra.Server;

/// <summary>An object that a <see cref="Transaction"/> loads once and saves at its end.</summary>
internal interface ISaveable
{
    void Save();
}
