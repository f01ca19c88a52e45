namespace Movra.Game;

/// <summary>The one road between two camps. Where both send along it, each has its half.</summary>
public sealed class LineInfo : Component
{
    /// <summary>
    /// Roads that cross have no camp in common: each lies higher by this for the number of its first camp, or they
    /// would flicker.
    /// </summary>
    private const float Rise = 0.004f;

    /// <summary>The camp that drew it last.</summary>
    public BuildInfo build1 { get; private set; } = null!;

    public BuildInfo build2 { get; private set; } = null!;

    public string Key => KeyOf(build1, build2);

    public static string KeyOf(BuildInfo a, BuildInfo b) => $"{Math.Min(a.id, b.id)}_{Math.Max(a.id, b.id)}";

    public BuildInfo OtherBuild(BuildInfo camp) => camp == build1 ? build2 : build1;

    /// <summary>Lays it out from one camp towards the other. Between camps of one owner that turns it round.</summary>
    public void LineData(BuildInfo a, BuildInfo b)
    {
        var isBattle = b.HasConnect(a) && a.CampType != b.CampType;
        (build1, build2) = (a, b);
        Object.Name = Key;
        a.AddConnect(this);
        if (a.CampType == b.CampType)
            b.RemoveConnect(this);
        var rise = Vector3.UnitY * (Rise * Math.Min(a.id, b.id));
        var (from, to) = (a.Position + rise, b.Position + rise);
        var middle = (from + to) / 2;
        Object.Need("lineBg").Need<LineBar>().Lay(from, isBattle ? middle : to, EnumCTO.ColorOf(a.CampType));
        var back = Object.Need("lineBg2");
        back.SetActive(isBattle);
        if (isBattle)
            back.Need<LineBar>().Lay(to, middle, EnumCTO.ColorOf(b.CampType));
    }

    /// <summary>Whether a stroke over the ground crosses it.</summary>
    public bool IsCrossedBy(Vector3 from, Vector3 to)
    {
        var (a, b) = (build1.Position, build2.Position);
        return IsLeft(a, b, from) != IsLeft(a, b, to) && IsLeft(from, to, a) != IsLeft(from, to, b);

        static bool IsLeft(Vector3 start, Vector3 end, Vector3 point) =>
            Vector3.Cross(end - start, point - start).Y < 0;
    }
}
