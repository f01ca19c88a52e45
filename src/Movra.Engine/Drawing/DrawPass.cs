namespace Movra.Engine.Drawing;

public enum DrawPass
{
    Color,

    /// <summary>Only depth, seen from the sun.</summary>
    Shadow,
}
