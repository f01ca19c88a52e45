namespace Movra.Game;

// Pointer input. A drag from one of the player's camps draws a new line, unless the camp already has its maximum number
// of lines. Any other drag cuts the player's lines that it crosses.
public sealed partial class CityMapMgr
{
    private static readonly Color s_blockedColor = new(1, 0.15f, 0.1f);

    private BuildInfo? m_dragStart;
    private Vector3? m_cutStart;

    private SceneObject drawLine => Object.Need("DragLine");

    private SceneObject touchObj => Object.Need("TouchObj");

    private static Vector3 GetPointAtHeight(Ray ray, float height) => ray.At((height - ray.Origin.Y) / ray.Direction.Y);

    private void HandlePointer()
    {
        var input = InputState.Current;
        var isPressed = input.WasPressed(PointerButton.Primary);
        if (!isPressed && m_dragStart is null && m_cutStart is null)
            return;
        var ray = camera.ScreenPointToRay(input.PointerPosition);
        var groundPoint = GetPointAtHeight(ray, 0);
        var camp = FindCamp(ray);
        if (isPressed)
        {
            EnumCTO.PlaySound("click");
            m_dragStart = camp is { CampType: EnumCTO.CampType.Blue } && camp.HasFreeLine() ? camp : null;
            m_cutStart = m_dragStart is null ? groundPoint : null;
        }
        if (m_dragStart is { } start)
            Drag(start, camp, camp?.Position ?? groundPoint, isReleased: !input.IsDown(PointerButton.Primary));
        else
            CutLines(m_cutStart!.Value, groundPoint);
        if (!input.IsDown(PointerButton.Primary))
            EndDrag();
    }

    private void Drag(BuildInfo start, BuildInfo? target, Vector3 end, bool isReleased)
    {
        drawLine.SetActive(true);
        var color = IsBlocked(start, end, target) ? s_blockedColor : EnumCTO.ColorOf(EnumCTO.CampType.Blue);
        drawLine.Need("lineBg").Need<LineBar>().Stretch(start.Position, end, color);
        drawLine.Need("endCircle").SetPosition(end);
        // Checks the owner again, because an enemy may have taken the start camp during the drag.
        if (isReleased && target != null && start.CampType == EnumCTO.CampType.Blue && AddLine(start, target))
            EnumCTO.PlaySound("connect");
    }

    private void CutLines(Vector3 from, Vector3 to)
    {
        m_cutStart = to;
        touchObj.SetPosition(to);
        touchObj.SetActive(true);
        var playsSound = false;
        foreach (var camp in builds)
            for (var i = camp.lines.Count - 1; i >= 0; i--)
            {
                var line = camp.lines[i];
                if (!line.IsCrossedBy(from, to))
                    continue;
                // An enemy's line to one of the player's camps isn't cut, but crossing it plays the sound too.
                playsSound |= EnumCTO.CampType.Blue == camp.CampType
                    || EnumCTO.CampType.Blue == line.OtherBuild(camp).CampType;
                if (camp.CampType == EnumCTO.CampType.Blue)
                    StopSending(line, camp);
            }
        if (playsSound)
            EnumCTO.PlaySound("cut");
    }

    private void EndDrag()
    {
        if (m_dragStart is null && m_cutStart is null)
            return;
        (m_dragStart, m_cutStart) = (null, null);
        drawLine.SetActive(false);
        touchObj.SetActive(false);
    }

    /// <summary>Returns the camp whose tower is nearest to the pointer's ray, or null if none is near enough.</summary>
    private BuildInfo? FindCamp(Ray ray)
    {
        var found = (BuildInfo?)null;
        var minDistance = BuildInfo.Radius * 1.3f;
        foreach (var camp in builds)
            for (var height = 0f; height <= camp.Height; height += 0.5f)
                if (Vector3.Distance(GetPointAtHeight(ray, height) with { Y = 0 }, camp.Position) is var distance
                    && distance < minDistance)
                    (found, minDistance) = (camp, distance);
        return found;
    }
}
