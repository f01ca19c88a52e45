namespace Movra.Engine.Widgets;

/// <summary>What may be typed into a text input.</summary>
public enum InputKind
{
    Any,

    /// <summary>Digits only.</summary>
    Number,

    /// <summary>Any characters, shown as dots.</summary>
    Password,
}
