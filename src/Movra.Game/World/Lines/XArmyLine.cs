using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// A march on the map: a line in the colour of its side, and an army that moves by the server's time.
/// </summary>
public sealed partial class XArmyLine : MapPart
{
    /// <summary>
    /// The length of the line at each end of a rebels' march. The army is visible over this distance at the start, and
    /// over twice this distance at the end.
    /// </summary>
    private const float rebelGradualDis = 300;

    private const float PatternLength = 24;

    // An army's name would cover the name plate of the cell whose centre is this far above the army.
    private const float PlateDistance = 16;

    private static readonly string[] s_pieces = ["line_1", "line_2"];

    private MarchRoute m_route = null!;
    private MARCH_TP tp;
    private bool triggerRebelGradual;
    private int m_segment;

    public JsonTree marchInfo => m_route.Record;

    /// <summary>The army's position on the map's plane.</summary>
    public Vector2 ArmyPoint { get; private set; }

    private Vector2 RouteStart => m_route.Segments[0].startPos;

    private Vector2 RouteEnd => m_route.Segments[^1].endPos;

    public void UpdateLine(MarchRoute route)
    {
        m_route = route;
        tp = (MARCH_TP)route.Record.GetInt("tp");
        m_segment = -1;
        var isRebel = marchInfo.GetString("rebelId") == WorldController.RebelLair;
        var isOwn = marchInfo.GetString(isRebel ? "dstUid" : "uid") == ZubPropController.uidk;
        var isAllied = IsOwnAlliance(marchInfo.GetString("gid"));
        var isForeign = !isOwn && !isAllied && IsOfAnotherKingdom();
        triggerRebelGradual = isRebel && Vector2.Distance(RouteStart, RouteEnd) > 2 * rebelGradualDis;
        if (Show("lineStart", triggerRebelGradual) & Show("lineEnd", triggerRebelGradual))
        {
            var texture = isOwn ? "rebel_self" : "rebel";
            var reach = Vector2.Normalize(RouteEnd - RouteStart) * rebelGradualDis;
            SetTexture("lineStart", texture).Stretch(RouteStart, RouteStart + reach);
            SetTexture("lineEnd", texture + "2").Stretch(RouteEnd - reach, RouteEnd);
        }

        var isThreat = IsGoingOut && marchInfo.GetString("dstUid") == ZubPropController.uidk
            && tp is MARCH_TP_OCCUPY or MARCH_TP_SCOUT or MARCH_TP_ATK_PLAYER or MARCH_TP_MASS_PUBLISH;
        var colour = isOwn ? (isRebel ? "1" : "3") : isAllied ? "4" : isForeign || isThreat ? "1" : "2";
        foreach (var piece in s_pieces)
            SetTexture(piece, colour);
        var name = Child<Label>("name");
        name.Text = XMapItem.Tagged(marchInfo.GetString("gName"), Markup.Escape(marchInfo.GetString("name")));
        name.Color = XColorTable.BBCodeToColor(
            isForeign ? "EF7865" : isOwn ? MapColours.Own : isAllied ? MapColours.Ally
            : MapColours.IsAncientFoe(marchInfo.GetInt("ancientPrePosKid")) ? MapColours.Foe : "FFCC00");
        UpdatePos(TimeMgr.instance.GetTimeStampMilli2());
    }

    /// <summary>Draws the line along the visible parts of the route.</summary>
    public void UpdateLineClip()
    {
        for (var i = 0; i < s_pieces.Length; i++)
        {
            if (!Show(s_pieces[i], !triggerRebelGradual && i < m_route.Visible.Count))
                continue;
            var (piece, (start, from, to)) = (Child<Picture>(s_pieces[i]), m_route.Visible[i]);
            piece.Stretch(from, to);
            // Keeps the line's pattern in place while the visible part changes.
            piece.Uv = new Rect(Vector2.Distance(start, from) / PatternLength % 1, 0, piece.Width / PatternLength, 1);
        }
    }

    public void UpdatePos(double now)
    {
        (ArmyPoint, var segment) = m_route.GetPosition(now, IsGoingOut && Strips.Attack is not null ? animTime : 0);
        Child("armyPanel")!.Transform.LocalPosition = new Vector3(ArmyPoint, 0);
        Child<Panel>("armyPanel").Alpha = triggerRebelGradual ? RebelAlpha() : 1;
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
            StringPool.Get($"texture/army_line_{texture}"))) is { Repeats: false } steps)
            steps.Repeats = true;
        return picture;
    }

    /// <summary>Whether the march's lord comes from another kingdom. This happens only in a cross-server war.</summary>
    private bool IsOfAnotherKingdom()
    {
        var home = Player.GetCrossWarController().GetSideOnMap();
        var origin = marchInfo.GetInt("crossKid");
        return home > 0 && (origin > 0 ? origin : marchInfo.GetInt("kid")) != home;
    }

    private float RebelAlpha()
    {
        var (walked, left) =
            (Vector2.Distance(RouteStart, ArmyPoint) / rebelGradualDis,
                Vector2.Distance(ArmyPoint, RouteEnd) / rebelGradualDis);
        return Math.Min(1, walked <= 1 ? 1.2f - walked : left <= 2 ? 1.5f - left / 2 : 0);
    }

    /// <summary>
    /// Called when the army is tapped. Opens whatever stands on the tapped cell, or the march's details if the cell is
    /// empty.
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
