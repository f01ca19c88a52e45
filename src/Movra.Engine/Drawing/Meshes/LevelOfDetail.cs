namespace Movra.Engine.Drawing;

/// <summary>How finely a figure is built, by how large it is seen.</summary>
public enum LevelOfDetail
{
    Full,
    /// <summary>Round things get fewer sides and curves fewer steps.</summary>
    Low,
    /// <summary>The fewest sides that will do, and without what would be smaller than a pixel or two.</summary>
    Lowest,
}
