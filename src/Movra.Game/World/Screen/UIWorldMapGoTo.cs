namespace Movra.Game;

/// <summary>Asks for coordinates and moves the map there.</summary>
public sealed class UIWorldMapGoTo : XUI
{
    private int m_x, m_y;

    public UIWorldMapGoTo() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(Vector2 pos)
    {
        if (!WorldController.isUnionBuildingWantBuild())
            UIMain.Open("WorldMapGoToUI", "x", (int)pos.X, "y", (int)pos.Y);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdatePos(e.ps.GetInt("x"), e.ps.GetInt("y"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        BindInput("X/name", x => UpdatePos(x, m_y));
        BindInput("Y/name", y => UpdatePos(m_x, y));
        xButton("goTo").SetListener(() =>
        {
            CloseUI();
            UIMgr.instance.OnEvent(UIWorldMap.Screen, nameof(UIWorldMap.OnScrollTo),
                JsonTree.Create("x", m_x, "y", m_y));
        });
    }

    private void BindInput(string field, Action<int> setValue) =>
        xButton(field).SetListener(() => UINumInput.Show(xSubObject(field), typed => setValue(typed.GetInt("num"))));

    private void UpdatePos(int x, int y)
    {
        var map = MapMgr.instance;
        var misc = ConfigManager.GetConfig("misc") ?? JsonTree.Empty;
        map.InitMapData(MapMgr.CurrentMap);
        (m_x, m_y) = (Math.Min(x, misc.GetInt("worldmap_max_x", 2 * map.mapW)),
            Math.Min(y, misc.GetInt("worldmap_max_Y", map.mapH)));
        xLabel("X/name/input").SetInt(m_x);
        xLabel("Y/name/input").SetInt(m_y);
    }
}
