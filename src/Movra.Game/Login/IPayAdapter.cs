namespace Movra.Game;

/// <summary>A store that sells the game's goods.</summary>
public interface IPayAdapter
{
    /// <summary>Delivers what was paid for and never arrived: one order, or all of them for an empty id.</summary>
    void ReplacementOrder(string orderId);
}
