using System.Text.Json.Nodes;

namespace Movra.Server;

// Contest: how an alliance takes a wonder and wins it by holding it.
internal sealed partial class Wonder
{
    private const string WonNoticeId = "40";

    /// <summary>
    /// When the holder wins the wonder or, if no countdown is running, when the contest ends. 0 while the wonder is
    /// closed, and for a checkpoint without a countdown.
    /// </summary>
    public long ContestEnd => !IsOpen ? 0
        : _tx.Scheduler.TimeOf(nameof(WonderHeld), Place) is > 0 and var held ? held
        : Contest == s_always ? 0 : Contest!.Value.End;

    /// <summary>
    /// The id of the buff (a row of "temple_buff") that a temple gives to the winner of its present or next contest.
    /// </summary>
    private int NextBuffId
    {
        get
        {
            var buffs = _tx.Tables["temple_buff"].SelectMany(group => group.Value.Members()).ToList();
            var periodNumber = (IsOpen ? Contest : _tx.Calendar.Next(CalendarRow))?.Number ?? 0;
            return int.Parse(buffs[(int)((long.Parse(Id) + periodNumber) % buffs.Count)].Key);
        }
    }

    /// <summary>Gives the wonder to an NPC alliance when the world begins, as if it had been won.</summary>
    public void AssignTo(Alliance alliance)
    {
        Cell = Cell with { AllianceId = alliance.Id };
        (Cell.Data["lord"], Cell.Data["buff"]) = (alliance.LeaderId, Type == WonderType.Temple ? NextBuffId : 0);
        _tx.Cells.Put(Cell);
    }

    /// <summary>
    /// Starts the countdown after which the holder wins. The later in the contest it starts, the shorter it is.
    /// </summary>
    /// <param name="preferredRival">The alliance that preferably tries to take the wonder back; 0 for no
    /// preference.</param>
    private void StartCountdown(long preferredRival)
    {
        var period = Contest!.Value;
        var timeRows = _tx.Tables[IsAncient ? "ancient_wonder_time" : "kelda_wonder"][$"{(int)Type}"]
            .Members().ToList();
        var seconds =
            timeRows.Last(row => row.Value.Long("time_min") <= _tx.Now - period.Start).Value.Long("time");
        Cell.Data["taken"] = period.Id;
        _tx.Cells.Put(Cell);
        // Ends the countdown before the period is over, because all armies have to leave the ancient realm then.
        _tx.Scheduler.Schedule(nameof(WonderHeld), Place, Math.Min(_tx.Now + seconds, period.End - 1));
        if (LeaderId < Lords.FirstNpcId && _tx.Services.Options.HasNpcActivity)
            NpcActivities.ScheduleReaction(_tx, nameof(RivalStorms), $"{Place} {preferredRival}");
    }

    [Scheduled]
    private static void WonderHeld(Transaction tx, string place) => At(tx, Place.Parse(place)).Win();

    /// <summary>
    /// Makes an NPC lord attack the wonder: the strongest whose castle isn't higher than the holder's, preferably a
    /// member of the beaten alliance.
    /// </summary>
    [Scheduled]
    private static void RivalStorms(Transaction tx, string key)
    {
        var wonder = At(tx, Place.Parse(key.Split(' ')[0]));
        var rivals = tx.Lords.Where(
            "id >= @0 AND kingdom = @1 AND alliance NOT IN (0, @2) AND castle <= @3 ORDER BY alliance = @4 DESC, power DESC LIMIT 1",
            Lords.FirstNpcId, wonder.Place.Kingdom, wonder.HolderId, tx.Lords.Find(wonder.LeaderId)?.Castle ?? 0,
            long.Parse(key.Split(' ')[1]));
        if (wonder.IsOpen && rivals is [var rival] && tx.GetPlayer(rival.Id) is var lord
            && tx.Marches.RefusalFor(lord, MarchType.Attack, wonder.Cell) == null
            && Army.FromSpareSoldiers(lord, lord.ArmyLimit) is { Size: > 0 } army)
            tx.Marches.Send(lord, MarchType.Attack, wonder.Place, army);
    }

    private void Win()
    {
        if (Alliance.Find(_tx, HolderId) is not { } alliance)
            return;
        var isFirst = !Cell.Data.ContainsKey("won");
        var isRepeated = Cell.Data.Text("won") == Cell.Data.Text("taken");
        var lord = _tx.GetPlayer(LeaderId);
        (Cell.Data["buff"], Cell.Data["won"]) = (Type == WonderType.Temple ? NextBuffId : 0, Cell.Data.Text("taken"));
        _tx.Cells.Put(Cell);
        if (ClosesWhenWon)
            Dismiss();
        // Gives the reward only once per period, although a wonder that stays open can be won several times.
        var reward = isRepeated ? null : (isFirst ? Row.Tree("first_reward") : null) ?? Row.Tree("own_reward");
        foreach (var member in alliance.Players)
        {
            member.Gain(reward);
            member.Recalculate();
            Reports.Send(_tx, member.Id, "report_wonder_won", Place, "@" + Row.Text("name_key"), goods: reward);
        }
        _tx.Pushes.ToKingdom(Place.Kingdom, Shell.Pb3.Proto.Types.No.AckSysNoticeMessage, new JsonObject
        {
            ["tpId"] = WonNoticeId,
            ["data"] = new JsonArray(
                new JsonObject { ["gSName"] = alliance.Tag }, new JsonObject { ["lang_key"] = Row.Text("name_key") })
                .ToJsonString(),
        });
        if (Type == WonderType.Great)
            Throne.Crown(lord);
        foreach (var feature in Feature.All)
            feature.OnWonderHeld(this, isFirst);
    }
}
