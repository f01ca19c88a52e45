namespace Movra.Engine.Drawing;

/// <summary>How detailed the mesh of a figure is. Figures that appear smaller are drawn with less detail.</summary>
public enum LevelOfDetail
{
    Full,
    /// <summary>Round shapes have fewer sides and curves fewer steps.</summary>
    Low,
    /// <summary>Round shapes have as few sides as possible, and details of about a pixel are left out.</summary>
    Lowest,
}
