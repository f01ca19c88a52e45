namespace Movra.Engine.Widgets;

public enum TextAlign
{
    /// <summary>To the side on which the label's pivot lies.</summary>
    Auto,
    Left,
    Center,
    Right,
}
