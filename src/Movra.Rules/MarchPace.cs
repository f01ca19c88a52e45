namespace Movra.Rules;

/// <summary>How fast a kind of march is.</summary>
/// <param name="Speed">The rule with the seconds for a unit of distance; null where the slowest soldiers tell.</param>
/// <param name="MinTime">The rule with the seconds that it takes at least.</param>
/// <param name="Buff">What makes it faster; null for nothing.</param>
public sealed record MarchPace(string? Speed, string MinTime, string? Buff)
{
    public static readonly MarchPace Attack = new(null, "mtime1", "10_spd_march"),
        Gather = new(null, "mtime1", "10_spd_collectmarch"),
        Rally = new(null, "mtime1", "10_spd_mass"),
        Transport = new("spd_transport", "rtime3", "10_spd_transport"),
        Scout = new("spd_reconnoitre", "rtime1", null),
        Hunt = new("spd_monster", "rtime4", null);
}
