namespace Movra.Game;

/// <summary>What the value of an effect is.</summary>
public enum UNIT
{
    NUMERIC = 1,

    /// <summary>A share: 0.2 is a fifth.</summary>
    PERCENT,
}
