/*
 * Shows the old map's overview, where cells lie on a straight grid. Show first requests the
 * members' positions and opens the screen with the reply as its arguments, from which Draw fills
 * it. Wonders and resource zones share the picture, and ShowZones makes just one of them visible.
 */
namespace Movra.Game;

/// <summary>
/// The overview of a kingdom on the old map: its wonders or resource zones, and the members of the player's alliance.
/// <see cref="MiniWorld"/> is the overview on the new map.
/// </summary>
public sealed class UIWorldMiniMap : OverviewScreen
{
    public const string Screen = "WorldMiniMapUI";

    /// <summary>
    /// Set from the arguments in Draw, and again by the event that UIWorldMiniMapSetting sends
    /// after saving.
    /// </summary>
    private int m_viewLimit;

    /// <summary>
    /// Y is negative because the picture's origin is its upper left corner and rows run downwards.
    /// </summary>
    private Vector2 CellSize => new((float)mapCollider.Width / (2 * mapWidth), (float)-mapCollider.Height / mapHeight);

    public static void Show() => GlobalManager.requestMgr.Request("GroupAction.getMapViewPos", [], (_, _, _, reply) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("curX", UIWorldMap.CurPos.X, "curY", UIWorldMap.CurPos.Y,
            "pos", reply.GetSubJsonTree("pos"), "view", reply.GetInt("view"), "openTime", reply.GetInt("openTime"))));

    [Callable]
    public void UpdateInfo(JsonTree setting) => m_viewLimit = setting.GetInt("view");

    /// <summary>
    /// Replaces the isometric conversion for the base class's markers and zones too. On a picture
    /// of 1048 by 1036 a cell measures (2, -1), so cell (100, 50) lies at (200, -50). The tap
    /// handler divides by the same size to get back to the cell.
    /// </summary>
    public override Vector2 GetPicturePoint(int x, int y) => new Vector2(x, y) * CellSize;

    protected override void OnStart()
    {
        base.OnStart();
        BindControls(point => JumpTo((int)MathF.Round(point.X / CellSize.X), (int)MathF.Round(point.Y / CellSize.Y)));
        // Visible wonders mean that the zones are hidden, so passing their state on swaps the two.
        OnTap("resBtn", () => ShowZones(xSubObject("wonders").ActiveSelf));
        OnTap("setting", () => UIWorldMiniMapSetting.Show(m_viewLimit));
        DrawResourceZones();
    }

    protected override void Draw()
    {
        UpdateInfo(Args);
        ShowPositions(((int)Args.GetFloat("curX"), (int)Args.GetFloat("curY")));
        RemoveMarkers("wonders");
        foreach (var (id, row) in Wonders.Rows().Where(wonder => wonder.Row.GetInt("type") <= (int)WonderType.Small))
            AddBuildingMarker("wonders", id, CellOf(row), row.GetString("pic_key"), 0.16f,
                Text(row.GetString("name_key")));
        ShowZones(false);
        AddMemberMarkers("dots", Args.GetSubJsonTree("pos"));
        ShowTip(Text("Maincity_1_85"), Args.GetInt("openTime"));
        SetActive("setting", Store.GetInt("group.status") > 0);
    }

    private void ShowZones(bool shown)
    {
        SetActive("resourceLocation", shown);
        SetActive("wonders", !shown);
    }
}
