namespace Movra.Engine.Drawing.Shapes;

public abstract class RoundShape : Shape
{
    public int Sides { get; set; } = 12;

    /// <summary>Whether the surface looks smooth instead of faceted.</summary>
    public bool IsSmooth { get; set; } = true;
}
