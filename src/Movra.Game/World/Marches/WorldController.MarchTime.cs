using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// How long a march will take. Speeds are seconds for a unit of distance, so the slowest troop has the greatest.
public partial class WorldController
{
    public static int GetMarchSpeed(MARCH_TP tp, IEnumerable<string>? soldiers = null) => PaceOf(tp).Speed is { } speed
        ? Rule(speed)
        : soldiers?.Max(id => ConfigManager.GetConfig("soldier", id)?.GetInt("speed")) ?? 0;

    /// <param name="gid">The alliance on whose land marches are faster; empty for the player's own.</param>
    public int GetMarchTime(int dis, int speed, MARCH_TP type, int k, int x, int y, string? gid = null)
    {
        var pace = PaceOf(type);
        var buff = pace.Buff is null ? 0
            : Object.GetZubBuffController()
                .GetSPDMarchBuff(k, x, y, gid is null or "" ? PlayerInfo.gid : gid, pace.Buff);
        return MarchRule.Seconds(dis, speed, buff, Rule(pace.MinTime));
    }

    private static MarchPace PaceOf(MARCH_TP type) => type switch
    {
        MARCH_TP_TRANSPORT => MarchPace.Transport,
        MARCH_TP_COLLECT => MarchPace.Gather,
        MARCH_TP_SCOUT => MarchPace.Scout,
        MARCH_TP_MASS_PUBLISH => MarchPace.Rally,
        MARCH_TP_MONSTER => MarchPace.Hunt,
        _ => MarchPace.Attack,
    };

    private static int Rule(string name) => ConfigManager.GetConfig("kelda_rule")?.GetInt(name) ?? 0;
}
