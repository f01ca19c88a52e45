namespace Movra.Engine.Widgets;

public enum AspectLock
{
    Free,

    /// <summary>The height follows the width.</summary>
    ByWidth,

    /// <summary>The width follows the height.</summary>
    ByHeight,
}
