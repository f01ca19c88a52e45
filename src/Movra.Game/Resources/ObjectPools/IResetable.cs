namespace Movra.Game;

/// <summary>An object that can be reused after a reset.</summary>
public interface IResetable
{
    void Reset();
}
