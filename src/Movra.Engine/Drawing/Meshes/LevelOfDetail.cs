namespace Movra.Engine.Drawing;

/// <summary>How detailed the mesh of a figure is. The smaller it appears, the less detail it has.</summary>
public enum LevelOfDetail
{
    Full,
    /// <summary>Round shapes have fewer sides and curves fewer steps.</summary>
    Low,
    /// <summary>Round shapes have as few sides as possible, and details of about a pixel are left out.</summary>
    Lowest,
}
