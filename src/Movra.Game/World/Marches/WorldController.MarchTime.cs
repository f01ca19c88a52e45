using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// How long a march takes. A speed value is the number of seconds per unit of distance, so a higher value is slower.
public partial class WorldController
{
    /// <summary>Returns the speed value of a type of march, or else that of the slowest soldiers.</summary>
    public static int GetMarchSpeed(MARCH_TP tp, IEnumerable<string>? soldiers = null) => GetPace(tp).Speed is { } speed
        ? GetRule(speed)
        : soldiers?.Max(id => ConfigManager.GetConfig("soldier", id)?.GetInt("speed")) ?? 0;

    /// <param name="gid">The alliance on whose land the march is faster; empty for the player's own alliance.</param>
    public int GetMarchTime(int dis, int speed, MARCH_TP type, int k, int x, int y, string? gid = null)
    {
        var pace = GetPace(type);
        var buff = pace.Buff is null ? 0
            : Object.GetZubBuffController()
                .GetSPDMarchBuff(k, x, y, gid is null or "" ? PlayerInfo.gid : gid, pace.Buff);
        return MarchRule.CalculateTravelSeconds(dis, speed, buff, GetRule(pace.MinTime));
    }

    private static MarchPace GetPace(MARCH_TP type) => type switch
    {
        MARCH_TP_TRANSPORT => MarchPace.Transport,
        MARCH_TP_COLLECT => MarchPace.Gather,
        MARCH_TP_SCOUT => MarchPace.Scout,
        MARCH_TP_MASS_PUBLISH => MarchPace.Rally,
        MARCH_TP_MONSTER => MarchPace.Hunt,
        _ => MarchPace.Attack,
    };

    private static int GetRule(string name) => ConfigManager.GetConfig("kelda_rule")?.GetInt(name) ?? 0;
}
