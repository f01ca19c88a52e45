using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// A lord who may be in another lord's prison, or dead. In his record "lord.jail", "uid" is the captor's id, "status"
/// the stage of the imprisonment, and "eTime" the time at which this stage ends. For a dead lord, "eTime" is the time
/// from which he can return for free.
/// </summary>
internal sealed partial record Prisoner(Player Player)
{
    public const string ImpossibleCode = "msg_impossible_upgrade";

    public JsonObject Record => Player.Data.GetOrAdd("lord.jail");

    public bool IsHeld => Player.LordState == LordState.Prison;

    public JailState Stage => IsHeld ? (JailState)Record.Int("status") : JailState.Null;

    public Player? Captor => Player.Tx.FindPlayer(CaptorId);

    private long CaptorId => Player.IdOf(Record.Text("uid"));

    public void BeginImprisonment(Player captor)
    {
        Player.LordState = LordState.Prison;
        Record.Clear();
        var (k, x, y) = captor.Place;
        (Record["uid"], Record["name"], Record["k"], Record["x"], Record["y"]) = (captor.Uidk, captor.Name, k, x, y);
        (Record["head"], Record["p_head"]) = (captor.Data.Text("lord.head"), captor.Data.Int("lord.p_head"));
        var prison = captor.BuildingRow(Prison.BuildingType, captor.HighestLevel(Prison.BuildingType));
        BeginStage(JailState.KillWait, Player.Now, "kill_wait_time", prison.Long("effect.kill_wait_time"));
        PushState();
    }

    /// <summary>Sends the lord's state and his record "lord.jail" to his player's client.</summary>
    public void PushState()
    {
        Player.PushValue("lord.jail");
        Player.PushArmy(Army.None with { HasLord = true }, MarchPhase.Ended);
    }

    /// <summary>Sends the player a report on what has happened to his lord.</summary>
    public void SendReport(string reportKey, Player captor) =>
        Reports.Send(Player.Tx, Player.Id, reportKey, captor.Place, captor.Name);

    public void Release(Player captor)
    {
        ReturnToNormal();
        SendReport("report_released", captor);
    }

    /// <summary>Returns the lord to his normal state, from prison or from death.</summary>
    public void ReturnToNormal()
    {
        Player.LordState = LordState.Normal;
        Record.Clear();
    }

    /// <summary>Marks the lord as dead. He can return for free after the waiting time.</summary>
    public void Die(long time)
    {
        Player.LordState = LordState.Died;
        Record.Clear();
        BeginStage(JailState.Null, time, "rebirth_time");
    }

    public void TakePoison() => BeginStage(JailState.Poison, Player.Now, "poison_time");

    /// <summary>
    /// Ends the stages whose time is over. After the first stage, the captor may execute the lord. A lord who isn't
    /// executed in time escapes, and a poisoned lord dies.
    /// </summary>
    public void CatchUp()
    {
        var (oldEnd, captorId) = (Record.Long("eTime"), CaptorId);
        while (IsHeld && Record.Long("eTime") is var end && end <= Player.Now)
        {
            if (Stage == JailState.KillWait)
            {
                // Adds the time that the captor's prison has saved, so that the lord doesn't escape earlier.
                var saved = Player.Tables["kelda_rule"].Long("kill_wait_time") - (end - Record.Long("sTime"));
                BeginStage(JailState.Kill, end, "execute_time", saved);
                continue;
            }
            var reportKey = Stage == JailState.Poison ? "report_poisoned" : "report_escaped";
            if (Stage == JailState.Poison)
                Die(end);
            else
                ReturnToNormal();
            if (Player.Tx.FindPlayer(captorId) is { } captor)
                SendReport(reportKey, captor);
        }
        if (Record.Long("eTime") == oldEnd)
            return;
        PushState();
        if (!IsHeld && Player.Tx.FindPlayer(captorId) is { } formerCaptor)
            new Prison(formerCaptor).UpdateCount();
    }

    private void BeginStage(JailState stage, long time, string rule, long extraTime = 0)
    {
        var end = time + Player.Tables["kelda_rule"].Long(rule) + extraTime;
        (Record["status"], Record["sTime"], Record["eTime"]) = ((int)stage, time, end);
    }
}
