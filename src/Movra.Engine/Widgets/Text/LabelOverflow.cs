namespace Movra.Engine.Widgets;

/// <summary>What happens to a text that doesn't fit its label.</summary>
public enum LabelOverflow
{
    /// <summary>The letters become smaller.</summary>
    ShrinkContent,

    /// <summary>Letters that don't fit are hidden.</summary>
    ClampContent,

    /// <summary>The label takes the text's size, up to its maximum width.</summary>
    ResizeFreely,

    /// <summary>The label keeps its width and takes the text's height.</summary>
    ResizeHeight,
}
