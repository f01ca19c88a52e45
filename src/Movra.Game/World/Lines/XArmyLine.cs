using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// One march on the map: its way in the colour of its side, and its army, which is where the server's time says.
/// </summary>
public sealed partial class XArmyLine : MapPart
{
    /// <summary>How much of a rebels' march is seen at its start; at its end it is twice as much.</summary>
    private const float rebelGradualDis = 300;

    private const float StepLength = 24;

    // From an army to the middle of the cell whose plate its name would cover.
    private const float PlateRise = 16;

    private static readonly string[] s_pieces = ["line_1", "line_2"];

    private MarchRoute m_route = null!;
    private MARCH_TP tp;
    private bool triggerRebelGradual;
    private int m_segment;

    public JsonTree marchInfo => m_route.Record;

    /// <summary>Where the army is on the map's plane.</summary>
    public Vector2 ArmyPoint { get; private set; }

    private Vector2 First => m_route.Segments[0].startPos;

    private Vector2 Last => m_route.Segments[^1].endPos;

    public void UpdateLine(MarchRoute route)
    {
        m_route = route;
        tp = (MARCH_TP)route.Record.GetInt("tp");
        m_segment = -1;
        var isRebel = marchInfo.GetString("rebelId") == WorldController.RebelLair;
        var isOwn = marchInfo.GetString(isRebel ? "dstUid" : "uid") == ZubPropController.uidk;
        var isAllied = IsOwnAlliance(marchInfo.GetString("gid"));
        var isForeign = !isOwn && !isAllied && IsOfAnotherKingdom();
        triggerRebelGradual = isRebel && Vector2.Distance(First, Last) > 2 * rebelGradualDis;
        if (Show("lineStart", triggerRebelGradual) & Show("lineEnd", triggerRebelGradual))
        {
            var texture = isOwn ? "rebel_self" : "rebel";
            var reach = Vector2.Normalize(Last - First) * rebelGradualDis;
            Paint("lineStart", texture).Stretch(First, First + reach);
            Paint("lineEnd", texture + "2").Stretch(Last - reach, Last);
        }

        var isThreat = IsGoingOut && marchInfo.GetString("dstUid") == ZubPropController.uidk
            && tp is MARCH_TP_OCCUPY or MARCH_TP_SCOUT or MARCH_TP_ATK_PLAYER or MARCH_TP_MASS_PUBLISH;
        var colour = isOwn ? (isRebel ? "1" : "3") : isAllied ? "4" : isForeign || isThreat ? "1" : "2";
        foreach (var piece in s_pieces)
            Paint(piece, colour);
        var name = Child<Label>("name");
        name.Text = XMapItem.Tagged(marchInfo.GetString("gName"), Markup.Escape(marchInfo.GetString("name")));
        name.Color = XColorTable.BBCodeToColor(
            isForeign ? "EF7865" : isOwn ? MapColours.Own : isAllied ? MapColours.Ally
            : MapColours.IsAncientFoe(marchInfo.GetInt("ancientPrePosKid")) ? MapColours.Foe : "FFCC00");
        UpdatePos(TimeMgr.instance.GetTimeStampMilli2());
    }

    /// <summary>Lays the line over what is in view of the way.</summary>
    public void UpdateLineClip()
    {
        for (var i = 0; i < s_pieces.Length; i++)
        {
            if (!Show(s_pieces[i], !triggerRebelGradual && i < m_route.Visible.Count))
                continue;
            var (piece, (start, from, to)) = (Child<Picture>(s_pieces[i]), m_route.Visible[i]);
            piece.Stretch(from, to);
            // The steps stay on their ground however the line is cut.
            piece.Uv = new Rect(Vector2.Distance(start, from) / StepLength % 1, 0, piece.Width / StepLength, 1);
        }
    }

    public void UpdatePos(double now)
    {
        (ArmyPoint, var segment) = m_route.At(now, IsGoingOut && Strips.Attack is not null ? animTime : 0);
        Child("armyPanel")!.Transform.LocalPosition = new Vector3(ArmyPoint, 0);
        Child<Panel>("armyPanel").Alpha = triggerRebelGradual ? RebelAlpha() : 1;
        MapMgr.instance.LocalPosToMapItemCoord(ArmyPoint + new Vector2(0, PlateRise), out var x, out var y);
        Show("name", World.GetMapGridData(PlayerInfo.k, x, y)?.CellType() is null or MAP_TP.NULL);
        if (segment == m_segment)
            return;
        m_segment = segment;
        UpdateArmyAnimation(MapWidgets.AngleOf(m_route.Segments[segment].endPos - m_route.Segments[segment].startPos));
    }

    protected override void OnStarted() => Child("army").SetListener(OnArmy);

    private Picture Paint(string piece, string texture)
    {
        var picture = Child<Picture>(piece);
        if ((picture.Texture = ResourceManager.LoadTexture(
            StringPool.Of($"texture/army_line_{texture}"))) is { Repeats: false } steps)
            steps.Repeats = true;
        return picture;
    }

    /// <summary>Only a war between servers brings lords of other kingdoms.</summary>
    private bool IsOfAnotherKingdom()
    {
        var home = Player.GetCrossWarController().GetSideOnMap();
        var origin = marchInfo.GetInt("crossKid");
        return home > 0 && (origin > 0 ? origin : marchInfo.GetInt("kid")) != home;
    }

    private float RebelAlpha()
    {
        var (walked, left) =
            (Vector2.Distance(First, ArmyPoint) / rebelGradualDis, Vector2.Distance(ArmyPoint, Last) / rebelGradualDis);
        return Math.Min(1, walked <= 1 ? 1.2f - walked : left <= 2 ? 1.5f - left / 2 : 0);
    }

    /// <summary>What stands on a cell comes before an army that passes it.</summary>
    private void OnArmy()
    {
        var screen = Object.GetComponentInParent<UIWorldMap>()!;
        var (x, y) = screen.GetCurPos();
        if (World.GetMapGridData(PlayerInfo.k, x, y)?.CellType() is not (null or MAP_TP.NULL))
            screen.OnMapClick();
        else
            UIArmyMarchDetail.Show(marchInfo);
    }
}
