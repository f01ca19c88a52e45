namespace Movra.Game;

// A slot of the flat city is a picture among widgets.
public partial class SceneItem
{
    protected Sprite? FlatIcon => Object.Find("buildIcon")?.GetComponent<Sprite>();

    /// <summary>
    /// From a place of the table, counted from the upper left corner, to one around the map's middle.
    /// </summary>
    public static Vector2 GetBuildingPosition(int cfg_x, int cfg_y) => new(cfg_x - 1536, 1280 - cfg_y);

    public static bool IsVisible(Vector2 pos, int minX, int maxX, int minY, int maxY) =>
        pos.X >= minX && pos.X <= maxX && pos.Y >= minY && pos.Y <= maxY;

    /// <summary>Whether something on the map's panel lies within bounds around the middle of the screen.</summary>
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
