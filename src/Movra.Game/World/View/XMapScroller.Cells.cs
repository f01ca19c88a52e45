namespace Movra.Game;

// The ground and the objects of the cells in view, and effects on cells.
public sealed partial class XMapScroller
{
    // TallRows: extra rows below the view, because tall objects in these rows reach into the view. ItemMargin: extra
    // cells on each side, because objects are updated less often than the ground.
    private const int TallRows = 2, ItemMargin = 3;

    private static readonly Dictionary<MAP_TP, string> s_itemTemplates = new()
    {
        [MAP_TP.CITY] = "castle", [MAP_TP.HOLD] = "hold", [MAP_TP.RES] = "res", [MAP_TP.NPC] = "monster",
        [MAP_TP.BOSS] = "lair", [MAP_TP.WONDER] = "wonder", [MAP_TP.GUILD_BASE] = "fort", [MAP_TP.GUILD_FLAG] = "flag",
        [MAP_TP.GUIDE_RES] = "mine", [MAP_TP.UNKNOWN] = "unknown",
    };

    private readonly Dictionary<MAP_TP, MapPool<XMapItem>> m_items = [];
    private MapPool<XMapBlock> m_blocks = null!;
    private XMapBuild? m_build;
    private int m_halfWidth, m_halfHeight;

    /// <summary>The resource paths of the templates for the ground and all objects.</summary>
    public static IEnumerable<string> Templates =>
        s_itemTemplates.Values.Prepend("block").Select(static name => "map/" + name);

    /// <summary>The cell that is currently chosen for a new alliance building.</summary>
    public (int X, int Y) union_building_pos { get; private set; }

    /// <summary>
    /// How many rows below the middle of the view a new alliance building is shown; negative above the middle.
    /// </summary>
    public int diffuse { get; private set; } = -2;

    public XMapBlock? BlockAt(int x, int y) => m_blocks[x, y];

    public XMapItem? ItemAt(int x, int y) =>
        m_items.Values.Select(pool => pool[x, y]).FirstOrDefault(item => item != null);

    public void Clear()
    {
        m_blocks.ReleaseAll();
        foreach (var pool in m_items.Values)
            pool.ReleaseAll();
        CloseBuildRect();
    }

    public void UpdateMapTerrain()
    {
        m_mapLastUpdateTerrainPos = Offset;
        var (k, (minX, maxX, minY, maxY)) = (Kingdom, GetVisibleCells(0));
        m_blocks.ReleaseOutside(minX, maxX, minY, maxY);
        for (var y = minY; y <= maxY; y++)
            for (var x = minX + ((minX ^ y) & 1); x <= maxX; x += 2)
                m_blocks.GetOrAdd(x, y).SetData(k, x, y, World.GetMapGridData(k, x, y));
    }

    public void UpdateMapItems()
    {
        m_mapLastUpdateMapItemPos = Offset;
        var (k, (minX, maxX, minY, maxY)) = (Kingdom, GetVisibleCells(ItemMargin));
        foreach (var pool in m_items.Values)
            pool.ReleaseOutside(minX, maxX, minY, maxY);
        for (var y = minY; y <= maxY; y++)
            for (var x = minX + ((minX ^ y) & 1); x <= maxX; x += 2)
                UpdateItem(x, y, World.GetMapGridData(k, x, y));
    }

    /// <summary>
    /// Shows the land that a new building would claim. The building follows the view until <see
    /// cref="CloseBuildRect"/>.
    /// </summary>
    public void ShowBuildRect(int x, int y, MAP_TP type, ResType id, int diffuse)
    {
        this.diffuse = diffuse;
        if (m_build == null)
            m_build = MapWidgets.Add(Object, "map/build").Need<XMapBuild>();
        m_build.Info(type, id);
        var point = MapMgr.instance.MapItemWorldCoordToLocalPos(x, y + diffuse);
        SetMapCenterMoveTo(-point.X, -point.Y, true);
        SetUnionBuildingPos(x, y);
        if (type is MAP_TP.RES or MAP_TP.GUILD_FLAG or MAP_TP.GUILD_BASE)
            ScaleTo(type == MAP_TP.GUILD_BASE ? 0.35f : 0.5f);
    }

    public void CloseBuildRect()
    {
        if (m_build != null)
            Destroy(m_build.Object);
        m_build = null;
    }

    public void ShowTransferAnimation(int x, int y)
    {
        var effect = MapWidgets.Add(Object, "transfer");
        effect.Transform.LocalPosition = new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(x, y), 0);
        effect.AddComponent<XTransferFx>().Init();
    }

    private void CreatePools()
    {
        m_blocks = new MapPool<XMapBlock>("map/block", Object);
        foreach (var (type, template) in s_itemTemplates)
            m_items[type] = new MapPool<XMapItem>("map/" + template, Object);
    }

    private (int MinX, int MaxX, int MinY, int MaxY) GetVisibleCells(int margin) => (
        Math.Max(0, centerX - m_halfWidth - margin), centerX + m_halfWidth + margin,
        Math.Max(0, centerY - m_halfHeight - margin), centerY + m_halfHeight + margin + TallRows);

    private void UpdateItem(int x, int y, JsonTree? record)
    {
        var wanted = record?.CellType() ?? MAP_TP.NULL;
        foreach (var (type, pool) in m_items)
        {
            if (type != wanted)
            {
                pool.Release(x, y);
                continue;
            }
            try
            {
                pool.GetOrAdd(x, y).ShowRecord(record!);
            }
            catch (Exception e)
            {
                GlobalManager.LogException(e, record);
            }
        }
    }

    private void SetUnionBuildingPos(int x, int y)
    {
        union_building_pos = (x, y + diffuse);
        m_build!.SetPos(x, y + diffuse);
        GlobalManager.main_actor!.FireEvent(CommonEventName.UpdateUnionBuildingPos,
            JsonTree.Create("pos", new Vector2(x, y + diffuse)));
    }

    private void UpdateMapFlag(XEvent e)
    {
        if (e.ps.GetInt("info.type") == (int)ZubBookMarkController.enBookmark.Union && e.ps.GetInt("info.k") == Kingdom)
            BlockAt(e.ps.GetInt("info.x"), e.ps.GetInt("info.y"))?.CheckFlag();
    }
}
