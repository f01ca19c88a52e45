namespace Movra.Rules;

/// <summary>The names of the rules that determine how fast a kind of march is.</summary>
/// <param name="Speed">The rule with the seconds per unit of distance, or null if the slowest soldiers determine the
/// speed.</param>
/// <param name="MinTime">The rule with the minimum duration in seconds.</param>
/// <param name="Buff">The buff that makes the march faster, or null.</param>
public sealed record MarchPace(string? Speed, string MinTime, string? Buff)
{
    public static readonly MarchPace Attack = new(null, "mtime1", "10_spd_march"),
        Gather = new(null, "mtime1", "10_spd_collectmarch"),
        Rally = new(null, "mtime1", "10_spd_mass"),
        Transport = new("spd_transport", "rtime3", "10_spd_transport"),
        Scout = new("spd_reconnoitre", "rtime1", null),
        Hunt = new("spd_monster", "rtime4", null);
}
