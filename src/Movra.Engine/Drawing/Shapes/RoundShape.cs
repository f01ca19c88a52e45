namespace Movra.Engine.Drawing.Shapes;

public abstract class RoundShape : Shape
{
    public int Sides { get; set; } = 12;

    /// <summary>Off for visible facets.</summary>
    public bool IsSmooth { get; set; } = true;
}
