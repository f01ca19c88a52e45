/*
 * Turns the claimed cells in data into coloured lines on the sprite layer "map". UpdateOutlines
 * makes claims of the cells, has TerritoryOutlines group them into borders and queues these in
 * m_borders. OnRenderFrameUpdate then traces and draws the queue, and ShowOutlines reveals the
 * layer. Until then the layer is inactive and canClickMap is false. ClearOutlines drops unfinished
 * work, both before a new run and when the screen closes.
 */
namespace Movra.Game;

// The outlines of territories. Computing them may take several frames, and they are shown once all are complete.
public sealed partial class MiniWorld
{
    private const int ActiveClaim = 2, LineWidth = 2;

    private static readonly TimeSpan s_frameBudget = TimeSpan.FromMilliseconds(20);

    private Queue<List<WorldFlagInfo>> m_borders = [];

    private SpriteLayer map => field ??= xSubObject("map").Need<SpriteLayer>();

    protected override void OnRenderFrameUpdate()
    {
        if (m_borders.Count == 0)
            return;
        var start = DeviceClock.Source.GetTimestamp();
        // The time is checked only between borders. A border that has been started is finished in
        // the same frame, so a long one can exceed the budget. Its first cell supplies the colour
        // and style of all its lines.
        while (DeviceClock.Source.GetElapsedTime(start) <= s_frameBudget && m_borders.TryDequeue(out var border))
            foreach (var (from, to) in TerritoryOutlines.TraceBorder(border))
                DrawBorderLine(from, to, border[0]);
        if (m_borders.Count == 0)
            ShowOutlines();
    }

    private void ClearOutlines()
    {
        m_borders.Clear();
        map.Clear();
        // With the queue empty, the frame update returns early and would not unlock the map after
        // a cancelled run.
        canClickMap = true;
    }

    private void ShowOutlines()
    {
        map.Object.SetActive(true);
        // The queue is checked again when the delayed call runs, because a new UpdateOutlines may
        // have filled it in the meantime.
        DelayCall(1, _ => canClickMap = m_borders.Count == 0);
    }

    private void UpdateOutlines()
    {
        // This must come before the map is locked, because it unlocks the map.
        ClearOutlines();
        canClickMap = false;
        map.Object.SetActive(false);
        var terrain = MapMgr.instance;
        terrain.InitMapData(MapMgr.CurrentMap);
        // Borders returns finished lists, so the terrain is read during this call and only the
        // tracing is spread over frames.
        m_borders = new(TerritoryOutlines.Borders(
            data.GetSubJsonTreeList("map").Select(CreateClaim).OfType<WorldFlagInfo>(),
            (x, y) => terrain.GetTileProperty(x, y, "type") == EnumKingdom.TITLE_WATER));
        // Without borders the frame update does nothing, so the empty layer has to be revealed
        // here.
        if (m_borders.Count == 0)
            ShowOutlines();
    }

    /// <summary>
    /// Returns null for a hidden wonder or an unknown building size; OfType in UpdateOutlines drops
    /// these.
    /// </summary>
    private WorldFlagInfo? CreateClaim(JsonTree cell)
    {
        var (isWonder, isActivity) =
            (cell.GetInt("mapTp") == (int)MAP_TP.WONDER, cell.GetInt("isActivity") == ActiveClaim);
        var (id, gid) = (cell.GetString(isWonder ? "id" : "buildId"), cell.GetString("gId"));
        if (isWonder && IsWonderHidden(data, id))
            return null;
        if (!MapMgr.instance.buildSize.TryGetValue(id, out var size))
        {
            Log.Error("no buildSize of " + id);
            return null;
        }
        return new WorldFlagInfo(cell.GetInt("x"), cell.GetInt("y"), ColourOf(gid, isActivity), size,
            cell.GetInt("setTime"), isActivity,
            int.TryParse(gid, out var number) ? number : 0, isWonder);
    }

    private Color ColourOf(string gid, bool isActivity)
    {
        var alliance = data.GetSubJsonTree("groupList")?.GetSubJsonTree(gid) ?? JsonTree.Empty;
        if (GlobalManager.IS_ANCIENT
            && MapMgr.instance.GetAncientHonorColour(alliance.GetString("colorId"), out var honour, IsOwn(gid)))
            return honour;
        // Other alliances' claims stay gray unless active, and so does a claim whose flag image
        // has no colour.
        return (isActivity || IsOwn(gid))
            && MapMgr.instance.flagColor.TryGetValue(alliance.GetString("g_img"), out var flag)
            ? flag
            : XColorTable.NameToColor("gray");
    }

    private void DrawBorderLine((int X, int Y) start, (int X, int Y) end, WorldFlagInfo border)
    {
        var (a, b) = (GetPicturePoint(start.X, start.Y), GetPicturePoint(end.X, end.Y));
        // Lines are a quarter cell longer at both ends, so that corners have no gaps.
        var overhang = new Vector2(a.X < b.X ? gridW : -gridW, a.Y < b.Y ? gridH : -gridH) / 4;
        var line = b - a + 2 * overhang;
        map.Set(map.Count,
            new SpriteInstance(border.isActivity ? "miniLine" : "miniLine2", a - overhang, line.Length(), LineWidth)
            {
                Color = border.color,
                Pivot = new Vector2(0, 0.5f),
                Rotation = MapWidgets.AngleOf(line),
                Kind = border.isActivity ? SpriteKind.Simple : SpriteKind.Tiled,
            });
    }
}
