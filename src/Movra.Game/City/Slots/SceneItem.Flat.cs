namespace Movra.Game;

// Supports the flat version of the city, in which a slot is a 2D picture instead of a 3D model.
public partial class SceneItem
{
    protected Sprite? FlatIcon => Object.Find("buildIcon")?.GetComponent<Sprite>();

    /// <summary>
    /// Converts a position from the configuration, measured from the map's upper left corner, to one relative to the
    /// map's centre.
    /// </summary>
    public static Vector2 GetBuildingPosition(int cfg_x, int cfg_y) => new(cfg_x - 1536, 1280 - cfg_y);

    public static bool IsVisible(Vector2 pos, int minX, int maxX, int minY, int maxY) =>
        pos.X >= minX && pos.X <= maxX && pos.Y >= minY && pos.Y <= maxY;

    /// <summary>
    /// Whether an object in the flat city is within the given bounds, measured from the centre of the screen.
    /// </summary>
    public static bool IsVisible(SceneObject item, int minX, int maxX, int minY, int maxY) =>
        IsVisible((item.Parent!.Parent!.Transform.LocalPosition + item.Transform.LocalPosition).AsVector2(), minX, maxX,
            minY, maxY);

    private void ShowFlatIcon()
    {
        if (FlatIcon is not { } icon)
            return;
        icon.SetSpriteName("flat_" + m_build_id);
        icon.Object.SetListener(OnClick);
    }
}
