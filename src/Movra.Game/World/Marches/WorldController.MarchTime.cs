using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// How long a march will take. Speeds are seconds for a unit of distance, so the slowest troop has the greatest.
public partial class WorldController
{
    public static int GetMarchSpeed(MARCH_TP tp, IEnumerable<string>? soldiers = null) => tp switch
    {
        MARCH_TP_TRANSPORT => Rule("spd_transport"),
        MARCH_TP_SCOUT => Rule("spd_reconnoitre"),
        MARCH_TP_MONSTER => Rule("spd_monster"),
        _ => soldiers?.Max(id => ConfigManager.GetConfig("soldier", id)?.GetInt("speed")) ?? 0,
    };

    /// <param name="gid">The alliance on whose land marches are faster; empty for the player's own.</param>
    public int GetMarchTime(int dis, int speed, MARCH_TP type, int k, int x, int y, string? gid = null)
    {
        var (buff, least) = type switch
        {
            MARCH_TP_TRANSPORT => ("10_spd_transport", "rtime3"),
            MARCH_TP_COLLECT => ("10_spd_collectmarch", "mtime1"),
            MARCH_TP_SCOUT => ("", "rtime1"),
            MARCH_TP_MASS_PUBLISH => ("10_spd_mass", "mtime1"),
            MARCH_TP_MONSTER => ("", "rtime4"),
            _ => ("10_spd_march", "mtime1"),
        };
        var faster = buff == "" ? 0 : Object.GetZubBuffController().GetSPDMarchBuff(k, x, y, gid is null or "" ? Lord.gid : gid, buff);
        return Math.Max((int)(dis * speed / (1 + faster)), Rule(least));
    }

    private static int Rule(string name) => ConfigManager.GetConfig("kelda_rule")?.GetInt(name) ?? 0;
}
