using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// The lord in another's prison, or dead. His record "lord.jail" is all there is of it: "uid" names the captor, "status" the stage
/// that lasts until "eTime".
/// </summary>
internal sealed partial class Player
{
    public LordState Lord
    {
        get => (LordState)Data.Int("lord.lordState");
        set => Data.Set("lord.lordState", (int)value);
    }

    public JsonObject Jail => Data.Need("lord.jail");

    public JailState JailStage => Lord == LordState.Prison ? (JailState)Jail.Int("status") : JailState.Null;

    /// <summary>The lords that he holds as of now.</summary>
    public List<Player> Prisoners =>
        [.. Turn.Rows.Column<long>("SELECT id FROM players WHERE CAST(data ->> '$.lord.jail.uid' AS INTEGER) = @0", Id)
            .Select(Turn.PlayerOf).Where(static held => held.Lord == LordState.Prison)];

    /// <summary>Counts his prisoners anew, for the map too.</summary>
    /// <param name="isTold">Whether his client hears of it; one that has let a prisoner go counts by itself.</param>
    public void CountPrisoners(bool isTold = true)
    {
        var prisoners = Prisoners;
        Data["jail_num"] = prisoners.Count;
        Captives.Replace(this, prisoners);
        if (isTold)
            TellOfPrisoners();
        Turn.Cells.Touch(Place);
    }

    /// <summary>His client then reads its open pages anew.</summary>
    public void TellOfPrisoners() => Turn.Pushes.ToPlayer(
        Id, Shell.Pb3.Proto.Types.No.AckJailCaptureLord, new JsonObject { ["num"] = Data.Int("jail_num") });

    /// <summary>Tells his client what others have done with the lord.</summary>
    public void TellFate()
    {
        PushValue("lord.jail");
        TellOf(Army.None with { HasLord = true }, Leg.Ended);
    }

    /// <summary>Writes to him what has become of his lord in another's prison.</summary>
    public void Hear(string letter, Player captor) => Reports.Send(Turn, Id, letter, captor.Place, captor.Name);

    public void FreeLord()
    {
        Lord = LordState.Normal;
        Jail.Clear();
    }

    /// <summary>The lord dies; after a while he can return for nothing.</summary>
    public void KillLord(long time)
    {
        Lord = LordState.Died;
        Jail.Clear();
        BeginJailStage(JailState.Null, time, "rebirth_time");
    }

    public void PoisonLord() => BeginJailStage(JailState.Poison, _now, "poison_time");

    private void BeginJailStage(JailState stage, long time, string rule) =>
        (Jail["status"], Jail["sTime"], Jail["eTime"]) = ((int)stage, time, time + _tables["kelda_rule"].Number(rule));

    /// <summary>A lord who isn't executed in time escapes.</summary>
    private void ServeTime()
    {
        var before = Jail.Number("eTime");
        var captor = IdOf(Jail.Text("uid"));
        while (Lord == LordState.Prison && Jail.Number("eTime") is var end && end <= _now)
        {
            if (JailStage == JailState.KillWait)
            {
                BeginJailStage(JailState.Kill, end, "execute_time");
                continue;
            }
            var letter = JailStage == JailState.Poison ? "report_poisoned" : "report_escaped";
            if (JailStage == JailState.Poison)
                KillLord(end);
            else
                FreeLord();
            if (Turn.FindPlayer(captor) is { } holder)
                Hear(letter, holder);
        }
        if (Jail.Number("eTime") == before)
            return;
        TellFate();
        if (Lord != LordState.Prison)
            Turn.FindPlayer(captor)?.CountPrisoners();
    }
}
