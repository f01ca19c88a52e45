namespace Movra.Game;

/// <summary>Arranges its children in slanted rows.</summary>
public sealed class XSoldierSquare : Component
{
    /// <summary>Number of figures in a row.</summary>
    public int col { get; set; } = 3;

    public float paddingX { get; set; }

    public float paddingY { get; set; }

    /// <summary>Horizontal offset of each row from the previous one.</summary>
    public float rowStair { get; set; }

    /// <summary>Vertical offset of each column from the previous one.</summary>
    public float colStair { get; set; }

    public void Adjust()
    {
        foreach (var (i, child) in Object.Children.Index())
        {
            var (r, c) = Math.DivRem(i, col);
            child.Transform.LocalPosition = new Vector3(paddingX * c + rowStair * r, paddingY * r + colStair * c, 0);
        }
    }

    protected override void OnStarted() => Adjust();
}
