namespace Movra.Engine.Widgets;

/// <summary>What happens to a text that doesn't fit its label.</summary>
public enum LabelOverflow
{
    /// <summary>The letters become smaller.</summary>
    ShrinkContent,

    /// <summary>What doesn't fit isn't shown.</summary>
    ClampContent,

    /// <summary>The label takes the text's size, up to its widest width.</summary>
    ResizeFreely,

    /// <summary>The label keeps its width and takes the text's height.</summary>
    ResizeHeight,
}
