using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The rebels whom an alliance has called. Wave after wave leaves their portal for each member's castle, until he is
/// beaten.
/// </summary>
/// <param name="State">
/// Its "run", "portal" and "end"; the "wave" that left last and its "start"; its "targets"; who is "beaten".
/// </param>
internal sealed partial record Rebellion(Turn Turn, long AllianceId, JsonObject State)
{
    public const string Event = "REBEL";

    private const string Portal = "lair9_1";

    public int Wave => State.Int("wave");

    public long End => State.Number("end");

    private Place Gate => Place.Parse(State.Text("portal"));

    private long Arrival => State.Number("start") + Rules(Turn).Number("way");

    /// <summary>When the next wave leaves; null when it wouldn't arrive before the end.</summary>
    private long? NextWave =>
        Rules(Turn).Number("pause") is var pause && Arrival + pause <= End ? State.Number("start") + pause : null;

    public static Contest Board(Turn turn, Period run) => new(turn, Event, run, Rules(turn).Number("rivals_best"));

    /// <summary>Null until the alliance has called them in the run that is under way.</summary>
    public static Rebellion? Of(Turn turn, long alliance) =>
        Last(turn, alliance) is { } last && last.State.Number("run") == turn.Calendar.Running(Event)?.Number
            ? last
            : null;

    /// <summary>Once in a run, and while at least one wave has time to arrive.</summary>
    public static bool MayCall(Player lord) => lord.AllianceId != 0 && Of(lord.Turn, lord.AllianceId) == null
        && lord.Turn.Calendar.Running(Event)?.End > lord.Now + Rules(lord.Turn).Number("way");

    public static Rebellion Call(Player lord)
    {
        var turn = lord.Turn;
        var run = lord.InEvent(Event);
        var rules = Rules(lord.Turn);
        if (lord.Rank < Rank.R4)
            throw new Refusal("msg_limite_chef");
        if (lord.FinishedLevel(Player.Castle) < rules.Int("castle"))
            throw new Refusal("traitor_def_tips2");
        if (!MayCall(lord) || turn.Cells.FreeNear(lord.Place) is not { } gate)
            throw Refusal.Impossible();
        var end = Math.Min(run.End - 1,
            turn.Now + (turn.Tables["rebel_waves"].Count - 1) * rules.Number("pause") + rules.Number("way"));
        turn.Fact("rebels")[$"{lord.AllianceId}"] = new JsonObject { ["run"] = run.Number, ["portal"] = $"{gate}",
            ["end"] = end };
        turn.Cells.Put(new Cell(gate, CellKind.Lair, new JsonObject
        {
            ["id"] = Portal, ["rebels"] = lord.AllianceId, ["info"] = new JsonObject { ["eT"] = end },
            ["detail"] = new JsonObject { ["endTime"] = $"{end}" },
        }));
        turn.Agenda.Set(nameof(AwardRebellion), run.Number, run.End);
        SendRebels(turn, $"{lord.AllianceId}");
        return Last(turn, lord.AllianceId)!;
    }

    private static JsonNode? Rules(Turn turn) => turn.Tables["invasions"]["rebels"];

    private static Rebellion? Last(Turn turn, long alliance) =>
        turn.Fact("rebels").Tree($"{alliance}") is { } state ? new(turn, alliance, state) : null;

    [Due]
    private static void SendRebels(Turn turn, string alliance) => Last(turn, long.Parse(alliance))!.Send();

    [Due]
    private static void RebelsArrive(Turn turn, string alliance) => Last(turn, long.Parse(alliance))!.Arrive();

    /// <summary>Of each kind of reward a lord gets the best that he has reached.</summary>
    [Due]
    private static void AwardRebellion(Turn turn, string number)
    {
        var board = Board(turn, turn.Calendar.Run(Event, long.Parse(number))!.Value);
        foreach (var lord in board.Players())
        {
            var waves = lord.StateIn(board.Run).Int("waves");
            var own = board.ValueOf(lord, Contest.Lords);
            var shared = board.ValueOf(lord, Contest.Alliances);
            if (turn.Tables["rebel_def_reward"].LastOrDefault(row =>
                row.Value.Int("lve") <= waves).Value is { } defence)
                lord.Award("letter_rebel_waves", defence["reward"], waves);
            if (turn.Tables["rebel_union_reward"]
                .LastOrDefault(row => row.Value.Number("integral_p") <= own
                    && row.Value.Number("integral_u") <= shared).Value is { } points)
                lord.Award("letter_rebel_points", points["reward"], own, shared);
        }
        board.AwardLordsAndAlliances(turn.Tables["rebel_rank"]);
    }

    private void Send()
    {
        (State["wave"], State["start"]) = (Wave + 1, Turn.Now);
        State["targets"] = Turn.Lords.Where(
            "alliance = @0 AND castle >= @1", AllianceId, Rules(Turn).Int("castle"))
            .Where(lord => State.At($"beaten.{lord.Id}") == null)
            .Keyed(static lord => $"{lord.Id}", static lord => $"{lord.Place}");
        Announce(Leg.Out);
        Turn.Agenda.Set(nameof(RebelsArrive), AllianceId, Arrival);
    }

    private void Arrive()
    {
        var board = Board(Turn, Turn.Calendar.Run(Event, State.Number("run"))!.Value);
        var wave = Turn.Tables["rebel_waves"][$"{Wave}"];
        Announce(Leg.Ended);
        foreach (var (id, place) in Targets())
        {
            if (Turn.Lords.Find(id) is not { } lord || lord.Alliance != AllianceId || lord.Place != place)
                continue;
            if (lord.IsSeeded
                ? lord.Power >= wave.Number("might")
                : Defends(Turn.PlayerOf(id), board.Run, wave.Number("might")))
                board.Add(id, wave.Number("points"));
            else
                State.Set($"beaten.{id}", 1);
        }
        State.Remove("targets");
        if (NextWave is { } next)
            Turn.Agenda.Set(nameof(SendRebels), AllianceId, next);
        else if (Turn.Cells.At(Gate).Data.Number("rebels") == AllianceId)
            Turn.Cells.Free(Gate);
    }

    /// <summary>No shield keeps them off, but they neither burn nor plunder.</summary>
    private bool Defends(Player lord, Period run, long might)
    {
        var battle = FieldBattle.Fight(
            Turn, lord.Place, [Force.Wild("word_traitor", might)], Assault.Defenders(Turn, Turn.Cells.At(lord.Place)));
        Reports.Tell(battle);
        if (!battle.IsWon)
            lord.StateIn(run)["waves"] = Math.Max(Wave, lord.StateIn(run).Int("waves"));
        return !battle.IsWon;
    }

    private List<(long Id, Place Place)> Targets() =>
        [.. State["targets"].Members()
            .Select(static target => (long.Parse(target.Key), Place.Parse($"{target.Value}")))];

    private void Announce(Leg leg)
    {
        var lines = Targets().ConvertAll(target => Line(target.Id, target.Place, leg));
        var members = Turn.Rows.Column<long>("SELECT id FROM lords WHERE alliance = @0", AllianceId);
        foreach (var there in lines.GroupBy(static line => line.Int("kid")))
            Turn.Pushes.To(
                socket => socket.Watched?.Kingdom == there.Key && members.Contains(socket.Player),
                AckMapMarchSync, new JsonObject { ["marchInfo"] = new JsonArray([.. there]) });
        foreach (var (id, _) in Targets().Where(static target => target.Id < Lords.FirstSeeded))
            Turn.Pushes.ToPlayer(id, AckSyncWatchTower, new JsonObject
            {
                ["type"] = (int)Warning.Attack, ["marchId"] = MarchId(id), ["time"] = leg == Leg.Out ? Arrival : 0,
            });
    }
}
