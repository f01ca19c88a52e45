namespace Movra.Game;

/// <summary>
/// A stroke that begins on a camp of the player draws a line; any other cuts the lines that it crosses.
/// </summary>
public sealed partial class CityMapMgr
{
    private static readonly Color s_blocked = new(1, 0.15f, 0.1f);

    private BuildInfo? m_dragStart;
    private Vector3? m_blade;

    private SceneObject drawLine => Object.Need("DragLine");

    private SceneObject touchObj => Object.Need("TouchObj");

    private static Vector3 PointAt(Ray ray, float height) => ray.At((height - ray.Origin.Y) / ray.Direction.Y);

    private void FollowPointer()
    {
        var input = InputState.Current;
        var isPressed = input.WasPressed(PointerButton.Primary);
        if (!isPressed && m_dragStart is null && m_blade is null)
            return;
        var ray = camera.ScreenPointToRay(input.PointerPosition);
        var ground = PointAt(ray, 0);
        var camp = CampOn(ray);
        if (isPressed)
        {
            EnumCTO.PlaySound("click");
            m_dragStart = camp is { CampType: EnumCTO.CampType.Blue } && camp.HasFreeLine() ? camp : null;
            m_blade = m_dragStart is null ? ground : null;
        }
        if (m_dragStart is { } start)
            Drag(start, camp, camp?.Position ?? ground, isReleased: !input.IsDown(PointerButton.Primary));
        else
            Cut(m_blade!.Value, ground);
        if (!input.IsDown(PointerButton.Primary))
            EndStroke();
    }

    private void Drag(BuildInfo start, BuildInfo? target, Vector3 end, bool isReleased)
    {
        drawLine.SetActive(true);
        var color = IsBlocked(start, end, target) ? s_blocked : EnumCTO.ColorOf(EnumCTO.CampType.Blue);
        drawLine.Need("lineBg").Need<LineBar>().Lay(start.Position, end, color);
        drawLine.Need("endCircle").SetPosition(end);
        // The camp may have been taken during the drag.
        if (isReleased && target != null && start.CampType == EnumCTO.CampType.Blue && AddLine(start, target))
            EnumCTO.PlaySound("connect");
    }

    private void Cut(Vector3 from, Vector3 to)
    {
        m_blade = to;
        touchObj.SetPosition(to);
        touchObj.SetActive(true);
        var isHeard = false;
        foreach (var camp in builds)
            for (var i = camp.lines.Count - 1; i >= 0; i--)
            {
                var line = camp.lines[i];
                if (!line.IsCrossedBy(from, to))
                    continue;
                // The blade rings on an enemy's line into a camp of the player's, too, but doesn't cut it.
                isHeard |= EnumCTO.CampType.Blue == camp.CampType
                    || EnumCTO.CampType.Blue == line.OtherBuild(camp).CampType;
                if (camp.CampType == EnumCTO.CampType.Blue)
                    Withdraw(line, camp);
            }
        if (isHeard)
            EnumCTO.PlaySound("cut");
    }

    private void EndStroke()
    {
        if (m_dragStart is null && m_blade is null)
            return;
        (m_dragStart, m_blade) = (null, null);
        drawLine.SetActive(false);
        touchObj.SetActive(false);
    }

    /// <summary>The camp whose tower the ray passes nearest, if it is near enough for a finger.</summary>
    private BuildInfo? CampOn(Ray ray)
    {
        var found = (BuildInfo?)null;
        var min = BuildInfo.Radius * 1.3f;
        foreach (var camp in builds)
            for (var height = 0f; height <= camp.Height; height += 0.5f)
                if (Vector3.Distance(PointAt(ray, height) with { Y = 0 }, camp.Position) is var distance
                    && distance < min)
                    (found, min) = (camp, distance);
        return found;
    }
}
