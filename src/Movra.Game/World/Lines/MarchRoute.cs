namespace Movra.Game;

/// <summary>
/// The route of a march, in the direction in which the army walks, and the parts of the route that are in view.
/// </summary>
public sealed class MarchRoute
{
    private static readonly string[] s_comparedKeys = ["id", "marchId", "to", "startTime", "endTime", "emoji", "gid"];

    // The player's alliance, on which the colours depend.
    private readonly string m_ownGid = GlobalManager.main_actor!.GetZubPropController().gid;

    public MarchRoute(JsonTree march)
    {
        Record = march;
        Id = march.GetString("id") is { Length: > 0 } id ? id : march.GetString("marchId");
        (StartTime, EndTime) = (march.GetInt("startTime"), march.GetInt("endTime"));
        var cells = march.GetSubJsonTreeList("posPath")
            .ConvertAll(cell => new Vector2(cell.GetInt("x"), cell.GetInt("y")));
        if (cells.Count == 0)
            cells = [new(march.GetInt("startPosX"), march.GetInt("startPosY")),
                new(march.GetInt("endPosX"), march.GetInt("endPosY"))];
        if (march.GetInt("to") != (int)MarchTo.MARCH_TO_OUT)
            cells.Reverse();
        var pairs = cells.Zip(cells.Skip(1)).Where(pair => pair.First != pair.Second).ToList();
        // Rounds the time at which each segment ends, not its duration, so that the last segment ends exactly with the
        // march.
        int totalLength = pairs.Sum(Length), walkedLength = 0, previousEnd = 0;
        foreach (var pair in pairs)
        {
            walkedLength += Length(pair);
            var end = (int)((long)Math.Max(0, EndTime - StartTime) * walkedLength / totalLength);
            Segments.Add(new MarchSegment(PointOf(pair.First), PointOf(pair.Second), end, end - previousEnd));
            previousEnd = end;
        }

        static int Length((Vector2 From, Vector2 To) pair) =>
            Math.Max(1, XMapScroller.GetLineDistance(pair.From, pair.To));
        static Vector2 PointOf(Vector2 cell) => MapMgr.instance.MapItemWorldCoordToLocalPos((int)cell.X, (int)cell.Y);
    }

    public JsonTree Record { get; }

    public string Id { get; }

    public int StartTime { get; }

    public int EndTime { get; }

    public List<MarchSegment> Segments { get; } = [];

    /// <summary>
    /// The parts of the segments that <see cref="Clip"/> found to be in view, with the start of each segment.
    /// </summary>
    public List<(Vector2 Start, Vector2 From, Vector2 To)> VisibleParts { get; } = [];

    /// <summary>Whether a newer record of this march changes nothing that the map shows.</summary>
    public bool HasSameValues(JsonTree march) =>
        Array.TrueForAll(s_comparedKeys, key => march.GetString(key) == Record.GetString(key))
            && m_ownGid == GlobalManager.main_actor!.GetZubPropController().gid;

    /// <returns>Whether any part of the route lies between the corners.</returns>
    public bool Clip(Vector2 lowerLeft, Vector2 upperRight)
    {
        VisibleParts.Clear();
        foreach (var segment in Segments)
            if (XUtil.GetRelationLine(segment.startPos, segment.endPos, lowerLeft, upperRight, out var from,
                out var to, true))
                VisibleParts.Add((segment.startPos, from, to));
        return VisibleParts.Count > 0;
    }

    /// <summary>Returns the army's position at a server time, and the index of its segment.</summary>
    /// <param name="earlySeconds">How many seconds before the end of the march the army stops in order to
    /// fight.</param>
    public (Vector2 Point, int Segment) GetPosition(double now, int earlySeconds)
    {
        var elapsed = now - StartTime;
        var index = 0;
        while (index < Segments.Count - 1 && elapsed > Segments[index].needTime)
            index++;
        var segment = Segments[index];
        var seconds = segment.pathTime - (index == Segments.Count - 1 ? earlySeconds : 0);
        var progress = seconds > 0 ? Math.Clamp((elapsed - segment.needTime + segment.pathTime) / seconds, 0, 1) : 1;
        return (Vector2.Lerp(segment.startPos, segment.endPos, (float)progress), index);
    }
}
