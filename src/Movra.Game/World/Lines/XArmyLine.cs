using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>A march on the map: the moving army, and a line whose colour shows the army's side.</summary>
public sealed partial class XArmyLine : MapPart
{
    /// <summary>
    /// The length of the lines of a long rebel march, which has a line only at its start and at its end. The army is
    /// visible along the first line, and over twice this distance before the end.
    /// </summary>
    private const float RebelLineLength = 300;

    private const float PatternLength = 24;

    // The army's name is hidden if the cell this far above the army isn't empty, because the name would cover the
    // cell's name plate.
    private const float PlateDistance = 16;

    private static readonly string[] s_lineNames = ["line_1", "line_2"];

    private MarchRoute m_route = null!;
    private MARCH_TP m_type;
    private bool m_hasLineOnlyAtEnds;
    private int m_segment;

    public JsonTree marchInfo => m_route.Record;

    /// <summary>The army's position on the map's plane.</summary>
    public Vector2 ArmyPoint { get; private set; }

    private Vector2 RouteStart => m_route.Segments[0].startPos;

    private Vector2 RouteEnd => m_route.Segments[^1].endPos;

    public void UpdateLine(MarchRoute route)
    {
        m_route = route;
        m_type = (MARCH_TP)route.Record.GetInt("tp");
        m_segment = -1;
        var isRebel = marchInfo.GetString("rebelId") == WorldController.RebelLair;
        var isOwn = marchInfo.GetString(isRebel ? "dstUid" : "uid") == ZubPropController.uidk;
        var isAllied = IsOwnAlliance(marchInfo.GetString("gid"));
        var isForeign = !isOwn && !isAllied && IsOfAnotherKingdom();
        m_hasLineOnlyAtEnds = isRebel && Vector2.Distance(RouteStart, RouteEnd) > 2 * RebelLineLength;
        if (Show("lineStart", m_hasLineOnlyAtEnds) & Show("lineEnd", m_hasLineOnlyAtEnds))
        {
            var texture = isOwn ? "rebel_self" : "rebel";
            var endOffset = Vector2.Normalize(RouteEnd - RouteStart) * RebelLineLength;
            SetTexture("lineStart", texture).Stretch(RouteStart, RouteStart + endOffset);
            SetTexture("lineEnd", texture + "2").Stretch(RouteEnd - endOffset, RouteEnd);
        }

        var isThreat = IsGoingOut && marchInfo.GetString("dstUid") == ZubPropController.uidk
            && m_type is MARCH_TP_OCCUPY or MARCH_TP_SCOUT or MARCH_TP_ATK_PLAYER or MARCH_TP_MASS_PUBLISH;
        var lineTexture = isOwn ? (isRebel ? "1" : "3") : isAllied ? "4" : isForeign || isThreat ? "1" : "2";
        foreach (var piece in s_lineNames)
            SetTexture(piece, lineTexture);
        var name = Child<Label>("name");
        name.Text = XMapItem.WithAllianceTag(marchInfo.GetString("gName"), Markup.Escape(marchInfo.GetString("name")));
        name.Color = XColorTable.BBCodeToColor(
            isForeign ? "EF7865" : isOwn ? MapColors.Own : isAllied ? MapColors.Ally
            : MapColors.IsAncientFoe(marchInfo.GetInt("ancientPrePosKid")) ? MapColors.Foe : "FFCC00");
        UpdatePos(TimeMgr.instance.GetTimeStampMilli2());
    }

    /// <summary>Draws the line along the visible parts of the route.</summary>
    public void UpdateLineClip()
    {
        for (var i = 0; i < s_lineNames.Length; i++)
        {
            if (!Show(s_lineNames[i], !m_hasLineOnlyAtEnds && i < m_route.VisibleParts.Count))
                continue;
            var (piece, (start, from, to)) = (Child<Picture>(s_lineNames[i]), m_route.VisibleParts[i]);
            piece.Stretch(from, to);
            // Keeps the line's pattern in place while the visible part changes.
            piece.Uv = new Rect(Vector2.Distance(start, from) / PatternLength % 1, 0, piece.Width / PatternLength, 1);
        }
    }

    public void UpdatePos(double now)
    {
        (ArmyPoint, var segment) =
            m_route.GetPosition(now, IsGoingOut && AnimationStrips.Attack is not null ? FightSeconds : 0);
        Child("armyPanel")!.Transform.LocalPosition = new Vector3(ArmyPoint, 0);
        Child<Panel>("armyPanel").Alpha = m_hasLineOnlyAtEnds ? RebelAlpha() : 1;
        MapMgr.instance.LocalPosToMapItemCoord(ArmyPoint + new Vector2(0, PlateDistance), out var x, out var y);
        Show("name", World.GetMapGridData(PlayerInfo.k, x, y)?.CellType() is null or MAP_TP.NULL);
        if (segment == m_segment)
            return;
        m_segment = segment;
        UpdateArmyAnimation(MapWidgets.AngleOf(m_route.Segments[segment].endPos - m_route.Segments[segment].startPos));
    }

    protected override void OnStarted() => Child("army").SetListener(OnArmyTapped);

    private Picture SetTexture(string piece, string texture)
    {
        var picture = Child<Picture>(piece);
        if ((picture.Texture = ResourceManager.LoadTexture(
            StringPool.Get($"texture/army_line_{texture}"))) is { Repeats: false } loaded)
            loaded.Repeats = true;
        return picture;
    }

    /// <summary>Whether the march's lord comes from another kingdom. This happens only in a cross-server war.</summary>
    private bool IsOfAnotherKingdom()
    {
        var ownKingdom = Player.GetCrossWarController().GetWarKingdomOnMap();
        var originKingdom = marchInfo.GetInt("crossKid");
        return ownKingdom > 0 && (originKingdom > 0 ? originKingdom : marchInfo.GetInt("kid")) != ownKingdom;
    }

    private float RebelAlpha()
    {
        var (linesWalked, linesLeft) =
            (Vector2.Distance(RouteStart, ArmyPoint) / RebelLineLength,
                Vector2.Distance(ArmyPoint, RouteEnd) / RebelLineLength);
        return Math.Min(1, linesWalked <= 1 ? 1.2f - linesWalked : linesLeft <= 2 ? 1.5f - linesLeft / 2 : 0);
    }

    /// <summary>
    /// Called when the army is tapped. Opens the panel of the tapped cell, or the march's details if the cell is empty.
    /// </summary>
    private void OnArmyTapped()
    {
        var screen = Object.GetComponentInParent<UIWorldMap>()!;
        var (x, y) = screen.GetCurPos();
        if (World.GetMapGridData(PlayerInfo.k, x, y)?.CellType() is not (null or MAP_TP.NULL))
            screen.OnMapClick();
        else
            UIArmyMarchDetail.Show(marchInfo);
    }
}
