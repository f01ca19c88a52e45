using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// War fever: after an act of war, a lord is stronger for a while, but can neither protect his castle nor move to
/// another kingdom.
/// </summary>
internal sealed class WarFever(Player player)
{
    private const int MinCastleLevel = 9;

    /// <summary>The increase of the lord's might in battle (0.1 is 10 %); 0 without war fever.</summary>
    public double Bonus => IsOn ? Row.At("effect").Members().Sum(bonus => (double)bonus.Value!) : 0;

    /// <summary>When the war fever ends; 0 without war fever.</summary>
    public long End => player.Data.Long("crazy_endtime");

    private bool IsOn => End > player.Now;

    private JsonNode? Row => player.Tables["craze_buff"].Select(row => row.Value).FirstOrDefault(row =>
        player.FinishedLevel(Player.CastleSlot) is var level && level >= row.Int("limit_min")
        && level <= row.Int("limit_max"));

    public void Start()
    {
        if (player.FinishedLevel(Player.CastleSlot) < MinCastleLevel
            || Row.Long("craze_time") is not (> 0 and var seconds))
            return;
        Set(player.Now + seconds, seconds);
    }

    public void RefuseIfOn()
    {
        if (IsOn)
            throw new RefusalException("msg_war_fever");
    }

    public void Push() => player.Tx.Pushes.ToPlayer(player.Id, AckCrazeTime, new JsonObject
    {
        ["uidk"] = player.Uidk, ["time"] = End, ["totalTime"] = player.Data.Long("crazy_total_time"),
    });

    public void CatchUp()
    {
        if (End > 0 && !IsOn)
            Set(0, 0);
    }

    private void Set(long end, long duration)
    {
        (player.Data["crazy_endtime"], player.Data["crazy_total_time"]) = (end, duration);
        Push();
    }
}
