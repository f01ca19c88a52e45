namespace Movra.Game;

/// <summary>How a value of a building's level is shown.</summary>
public enum DetailFormat
{
    /// <summary>As it stands in the table.</summary>
    Text,
    Integer,

    /// <summary>The value is the key of a text.</summary>
    Localized,

    /// <summary>The key of a text that stands beside the effects.</summary>
    Extra,

    /// <summary>Raised by a lasting buff of the player.</summary>
    Buffed,

    /// <summary>The screen fills it from elsewhere.</summary>
    Own,
}
