namespace Movra.Game;

/// <summary>The unit of measurement of an effect's value.</summary>
public enum UNIT
{
    NUMERIC = 1,

    /// <summary>A fraction, such as 0.2 for 20 %.</summary>
    PERCENT,
}
