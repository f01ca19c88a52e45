namespace Movra.Game;

/// <summary>How the table of a building's levels shows a value.</summary>
public enum LevelTableFormat
{
    /// <summary>The text from the configuration table. Whole numbers get thousands separators.</summary>
    Text,
    Integer,

    /// <summary>The value is a text key, and its translation is shown.</summary>
    Localized,

    /// <summary>The translation of the level's "extra_effect". The column's own key is ignored.</summary>
    Extra,

    /// <summary>A number, increased by one of the player's buffs.</summary>
    Buffed,

    /// <summary>The output or the capacity of a field or house, increased by the player's buffs.</summary>
    Production,

    /// <summary>The screen fills the column itself.</summary>
    Custom,
}
