namespace Movra.Game;

/// <summary>
/// The line between two camps. If enemies send soldiers from both ends, each half has the colour of its camp's side.
/// </summary>
public sealed class LineInfo : Component
{
    /// <summary>
    /// The height of a line is this value times the lower id of its two camps. Lines that cross have no camp in common,
    /// so their heights differ and they don't flicker.
    /// </summary>
    private const float HeightStep = 0.004f;

    /// <summary>A camp that sends soldiers along the line. The camp at the other end may send soldiers too.</summary>
    public BuildInfo build1 { get; private set; } = null!;

    public BuildInfo build2 { get; private set; } = null!;

    public string Key => KeyOf(build1, build2);

    public static string KeyOf(BuildInfo a, BuildInfo b) => $"{Math.Min(a.id, b.id)}_{Math.Max(a.id, b.id)}";

    public BuildInfo OtherBuild(BuildInfo camp) => camp == build1 ? build2 : build1;

    /// <summary>
    /// Makes the first camp send soldiers to the second and draws the line. If both camps have the same owner, the
    /// second stops sending soldiers to the first.
    /// </summary>
    public void LineData(BuildInfo a, BuildInfo b)
    {
        var isBattle = b.HasConnect(a) && a.CampType != b.CampType;
        (build1, build2) = (a, b);
        Object.Name = Key;
        a.AddConnect(this);
        if (a.CampType == b.CampType)
            b.RemoveConnect(this);
        var rise = Vector3.UnitY * (HeightStep * Math.Min(a.id, b.id));
        var (from, to) = (a.Position + rise, b.Position + rise);
        var middle = (from + to) / 2;
        Object.Need("lineBg").Need<LineBar>().Stretch(from, isBattle ? middle : to, EnumCTO.ColorOf(a.CampType));
        var oppositeBar = Object.Need("lineBg2");
        oppositeBar.SetActive(isBattle);
        if (isBattle)
            oppositeBar.Need<LineBar>().Stretch(to, middle, EnumCTO.ColorOf(b.CampType));
    }

    /// <summary>Whether a drag across the ground crosses the line.</summary>
    public bool IsCrossedBy(Vector3 from, Vector3 to)
    {
        var (a, b) = (build1.Position, build2.Position);
        return IsLeft(a, b, from) != IsLeft(a, b, to) && IsLeft(from, to, a) != IsLeft(from, to, b);

        static bool IsLeft(Vector3 start, Vector3 end, Vector3 point) =>
            Vector3.Cross(end - start, point - start).Y < 0;
    }
}
