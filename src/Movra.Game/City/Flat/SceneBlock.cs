namespace Movra.Game;

/// <summary>A ground tile of the city's flat map.</summary>
public sealed class SceneBlock : Component
{
    public const int BLOCK_WIDTH = 512;
    public const int BLOCK_HEIGHT = 512;
    public const int BLOCK_BLACK_BORDER_HEIGHT = 436;

    public int x { get; private set; }

    public int y { get; private set; }

    public void SetPos(int x, int y) =>
        (this.x, this.y, Transform.LocalPosition) = (x, y, new Vector3(XMainCityMap.GridToLocalPos(x, y), 0));

    public bool IsVisible(int minX, int maxX, int minY, int maxY) => x >= minX && x <= maxX && y >= minY && y <= maxY;
}
