namespace Movra.Game;

/// <summary>Moves the world map below the view.</summary>
public class XMapScroller : XUIBehaviour
{
    /// <summary>The cell in the middle of the view.</summary>
    [NotInTemplate]
    public int m_centerX { get; set; }

    [NotInTemplate]
    public int m_centerY { get; set; }
}
