using System.Text.Json.Nodes;

namespace Movra.Server;

// From taking it to winning it.
internal sealed partial class Wonder
{
    private const string WonNotice = "40";

    /// <summary>When the holder will have won, or else when the calendar closes it; 0 for never.</summary>
    public long ContestEnd => !IsOpen ? 0
        : _turn.Agenda.TimeOf(nameof(WonderHeld), Place) is > 0 and var held ? held
        : Contest == s_always ? 0 : Contest!.Value.End;

    /// <summary>The row of "temple_buff" that a temple gives to whoever wins its present or next contest.</summary>
    private int NextBuff
    {
        get
        {
            var buffs = _turn.Tables["temple_buff"].SelectMany(group => group.Value.Members()).ToList();
            var run = (IsOpen ? Contest : _turn.Calendar.Next(CalendarRow))?.Number ?? 0;
            return int.Parse(buffs[(int)((long.Parse(Id) + run) % buffs.Count)].Key);
        }
    }

    /// <summary>Seeded alliances begin with what they hold as good as won.</summary>
    public void Endow(Alliance alliance)
    {
        Cell = Cell with { Alliance = alliance.Id };
        (Cell.Data["lord"], Cell.Data["buff"]) = (alliance.Leader, Type == WonderType.Temple ? NextBuff : 0);
        _turn.Cells.Put(Cell);
    }

    /// <summary>The later in a contest, the shorter it has to be held.</summary>
    /// <param name="rival">The alliance that will try to take it back; 0 for some other.</param>
    private void StartClock(long rival)
    {
        var run = Contest!.Value;
        var stages = _turn.Tables[IsAncient ? "ancient_wonder_time" : "kelda_wonder"][$"{(int)Type}"]
            .Members().ToList();
        var seconds =
            stages.Last(stage => stage.Value.Number("time_min") <= _turn.Now - run.Start).Value.Number("time");
        Cell.Data["taken"] = run.Id;
        _turn.Cells.Put(Cell);
        // Within the run: at its end the garrison is sent home.
        _turn.Agenda.Set(nameof(WonderHeld), Place, Math.Min(_turn.Now + seconds, run.End - 1));
        if (HolderLord < Lords.FirstSeeded && _turn.Services.Options.HasHabits)
            Habits.Soon(_turn, nameof(RivalStorms), $"{Place} {rival}");
    }

    [Due]
    private static void WonderHeld(Turn turn, string place) => At(turn, Place.Parse(place)).Win();

    /// <summary>
    /// The greatest seeded lord of the beaten alliance, or of any other, whose castle is no higher than the holder's.
    /// </summary>
    [Due]
    private static void RivalStorms(Turn turn, string key)
    {
        var wonder = At(turn, Place.Parse(key.Split(' ')[0]));
        var rivals = turn.Lords.Where(
            "id >= @0 AND kingdom = @1 AND alliance NOT IN (0, @2) AND castle <= @3 ORDER BY alliance = @4 DESC, power DESC LIMIT 1",
            Lords.FirstSeeded, wonder.Place.Kingdom, wonder.Holder, turn.Lords.Find(wonder.HolderLord)?.Castle ?? 0,
            long.Parse(key.Split(' ')[1]));
        if (wonder.IsOpen && rivals is [var rival] && turn.PlayerOf(rival.Id) is var lord
            && turn.Marches.Obstacle(lord, MarchType.Attack, wonder.Cell) == null
            && Army.Spare(lord, lord.ArmyLimit) is { Size: > 0 } army)
            turn.Marches.Send(lord, MarchType.Attack, wonder.Place, army);
    }

    private void Win()
    {
        if (Alliance.Find(_turn, Holder) is not { } alliance)
            return;
        var isFirst = !Cell.Data.ContainsKey("won");
        var isAgain = Cell.Data.Text("won") == Cell.Data.Text("taken");
        var lord = _turn.PlayerOf(HolderLord);
        (Cell.Data["buff"], Cell.Data["won"]) = (Type == WonderType.Temple ? NextBuff : 0, Cell.Data.Text("taken"));
        _turn.Cells.Put(Cell);
        if (EndsInPeace)
            Dismiss();
        // What stays open pays once, however often it changes hands.
        var reward = isAgain ? null : (isFirst ? Row.Tree("first_reward") : null) ?? Row.Tree("own_reward");
        foreach (var member in alliance.Players)
        {
            member.Gain(reward);
            member.Recount();
            Reports.Send(_turn, member.Id, "report_wonder_won", Place, "@" + Row.Text("name_key"), goods: reward);
        }
        _turn.Pushes.ToKingdom(Place.Kingdom, Shell.Pb3.Proto.Types.No.AckSysNoticeMessage, new JsonObject
        {
            ["tpId"] = WonNotice,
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
