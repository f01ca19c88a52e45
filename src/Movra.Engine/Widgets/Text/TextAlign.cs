namespace Movra.Engine.Widgets;

public enum TextAlign
{
    /// <summary>On the same side as the label's pivot.</summary>
    Auto,
    Left,
    Center,
    Right,
}
