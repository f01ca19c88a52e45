namespace Movra.Game;

/// <summary>A plain object that can be used again once it has been reset.</summary>
public interface IResetable
{
    void Reset();
}
