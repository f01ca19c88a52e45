using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The rebels that an alliance has called. Each wave marches from their portal to the castles of all members who
/// haven't been beaten yet.
/// </summary>
/// <param name="State">The stored state: the number of the event's period ("run"), "portal" and "end"; the last "wave",
/// its "start" and "targets"; the members already "beaten"; how many waves each player has "won".</param>
internal sealed partial record Rebellion(Transaction Tx, long AllianceId, JsonObject State)
{
    public const string Event = "REBEL";

    private const string PortalId = "lair9_1";

    public int Wave => State.Int("wave");

    public long End => State.Long("end");

    private Place PortalPlace => Place.Parse(State.Text("portal"));

    private long Arrival => State.Long("start") + Rules(Tx).Long("way");

    /// <summary>When the next wave leaves; null if it couldn't arrive before the rebellion ends.</summary>
    private long? NextDeparture =>
        Rules(Tx).Long("pause") is var pause && Arrival + pause <= End ? State.Long("start") + pause : null;

    public static Leaderboard Board(Transaction tx, Period period) =>
        new(tx, Event, period, Rules(tx).Long("rivals_best"));

    /// <summary>Returns the rebels that an alliance has called in the current period; null for none.</summary>
    public static Rebellion? Current(Transaction tx, long allianceId) =>
        FindLatest(tx, allianceId) is { } last && last.State.Long("run") == tx.Calendar.Running(Event)?.Number
            ? last
            : null;

    /// <summary>
    /// Whether a lord's alliance may call the rebels: once in a period, while at least one wave has time to arrive.
    /// </summary>
    public static bool CanCall(Player lord) => lord.AllianceId != 0 && Current(lord.Tx, lord.AllianceId) == null
        && lord.Tx.Calendar.Running(Event)?.End > lord.Now + Rules(lord.Tx).Long("way");

    public static Rebellion Call(Player lord)
    {
        var tx = lord.Tx;
        var period = lord.RequirePeriod(Event);
        var rules = Rules(lord.Tx);
        if (lord.AllianceRank < AllianceRank.R4)
            throw new RefusalException("msg_limite_chef");
        if (lord.FinishedLevel(Player.CastleSlot) < rules.Int("castle"))
            throw new RefusalException("traitor_def_tips2");
        if (!CanCall(lord) || tx.Cells.NearestFreePlace(lord.Place) is not { } portal)
            throw RefusalException.Impossible();
        var end = Math.Min(period.End - 1,
            tx.Now + (tx.Tables["rebel_waves"].Count - 1) * rules.Long("pause") + rules.Long("way"));
        tx.WorldData("rebels")[$"{lord.AllianceId}"] =
            new JsonObject { ["run"] = period.Number, ["portal"] = $"{portal}",
            ["end"] = end };
        tx.Cells.Put(new Cell(portal, CellKind.Lair, new JsonObject
        {
            ["id"] = PortalId, ["rebels"] = lord.AllianceId, ["info"] = new JsonObject { ["eT"] = end },
            ["detail"] = new JsonObject { ["endTime"] = $"{end}" },
        }));
        tx.Scheduler.Schedule(nameof(AwardRebellion), period.Number, period.End);
        SendRebels(tx, $"{lord.AllianceId}");
        return FindLatest(tx, lord.AllianceId)!;
    }

    /// <summary>Ends the warning of a lord who is moving his castle out of the way of the current wave.</summary>
    public static void CancelWarning(Player lord)
    {
        if (FindLatest(lord.Tx, lord.AllianceId) is { } rebels && rebels.Targets().Contains((lord.Id, lord.Place)))
            rebels.UpdateWarning(lord.Id, 0);
    }

    private static JsonNode? Rules(Transaction tx) => tx.Tables["invasions"]["rebels"];

    private static Rebellion? FindLatest(Transaction tx, long allianceId) =>
        tx.WorldData("rebels").Tree($"{allianceId}") is { } state ? new(tx, allianceId, state) : null;

    /// <summary>
    /// Makes an NPC leader call the rebels if the player's castle is high enough to be attacked. The leader waits while
    /// the player has a shield, because the rebels would ignore it.
    /// </summary>
    [NpcActivity]
    private static bool LeaderCallsRebels(Player player)
    {
        if (player.Alliance is not { LeaderId: >= Lords.FirstNpcId } alliance || player.AllianceRank >= AllianceRank.R4
            || new Protection(player).IsOn || !CanCall(player))
            return false;
        var leader = player.Tx.GetPlayer(alliance.LeaderId);
        if (Math.Min(player.FinishedLevel(Player.CastleSlot), leader.FinishedLevel(Player.CastleSlot))
            < Rules(player.Tx).Int("castle"))
            return false;
        Call(leader);
        return true;
    }

    [Scheduled]
    private static void SendRebels(Transaction tx, string alliance) => FindLatest(tx, long.Parse(alliance))!.Send();

    [Scheduled]
    private static void RebelsArrive(Transaction tx, string alliance) => FindLatest(tx, long.Parse(alliance))!.Arrive();

    /// <summary>Sends all participants their rewards for beaten waves, points and ranks.</summary>
    [Scheduled]
    private static void AwardRebellion(Transaction tx, string periodNumber)
    {
        var board = Board(tx, tx.Calendar.Find(Event, long.Parse(periodNumber))!.Value);
        foreach (var lord in board.Players())
        {
            var waves = lord.StateIn(board.Period).Int("waves");
            var lordPoints = board.ValueOf(lord, Leaderboard.ByLord);
            var alliancePoints = board.ValueOf(lord, Leaderboard.ByAlliance);
            if (tx.Tables["rebel_def_reward"].LastOrDefault(row =>
                row.Value.Int("lve") <= waves).Value is { } waveRow)
                lord.Award("letter_rebel_waves", waveRow["reward"], waves);
            if (tx.Tables["rebel_union_reward"]
                .LastOrDefault(row => row.Value.Long("integral_p") <= lordPoints
                    && row.Value.Long("integral_u") <= alliancePoints).Value is { } pointsRow)
                lord.Award("letter_rebel_points", pointsRow["reward"], lordPoints, alliancePoints);
        }
        board.AwardLordsAndAlliances(tx.Tables["rebel_rank"]);
    }

    private void Send()
    {
        (State["wave"], State["start"]) = (Wave + 1, Tx.Now);
        State["targets"] = Tx.Lords.Where(
            "alliance = @0 AND castle >= @1", AllianceId, Rules(Tx).Int("castle"))
            .Where(lord => State.At($"beaten.{lord.Id}") == null)
            .ToJsonObject(static lord => $"{lord.Id}", static lord => $"{lord.Place}");
        PushMarches(MarchPhase.Out);
        Tx.Scheduler.Schedule(nameof(RebelsArrive), AllianceId, Arrival);
    }

    private void Arrive()
    {
        var board = Board(Tx, Tx.Calendar.Find(Event, State.Long("run"))!.Value);
        var wave = Tx.Tables["rebel_waves"][$"{Wave}"];
        PushMarches(MarchPhase.Ended);
        foreach (var (id, place) in Targets())
        {
            if (Tx.Lords.Find(id) is not { } lord || lord.AllianceId != AllianceId || lord.Place != place)
                continue;
            if (lord.IsNpc
                ? lord.Power >= wave.Long("might")
                : FightWave(Tx.GetPlayer(id), board.Period, wave.Long("might")))
                board.Add(id, wave.Long("points"));
            else
                State.Set($"beaten.{id}", 1);
        }
        State.Remove("targets");
        if (NextDeparture is { } next)
            Tx.Scheduler.Schedule(nameof(SendRebels), AllianceId, next);
        else if (Tx.Cells.At(PortalPlace).Data.Long("rebels") == AllianceId)
            Tx.Cells.Restore(PortalPlace);
    }

    /// <summary>
    /// Fights the wave that has reached a lord's castle, and returns whether he beats it. No shield stops the rebels,
    /// but they neither burn nor plunder the castle.
    /// </summary>
    private bool FightWave(Player lord, Period period, long might)
    {
        var battle = FieldBattle.Fight(
            Tx, lord.Place, [Force.Wild("word_traitor", might)], Assault.Defenders(Tx, Tx.Cells.At(lord.Place)));
        Reports.Notify(battle);
        if (battle.IsWon)
            return false;
        var wins = State.Int($"won.{lord.Id}") + 1;
        State.Set($"won.{lord.Id}", wins);
        // Keeps the best result of the event, because the lord may face the rebels again in another alliance.
        lord.StateIn(period)["waves"] = Math.Max(wins, lord.StateIn(period).Int("waves"));
        return true;
    }

    private List<(long Id, Place Place)> Targets() =>
        [.. State["targets"].Members()
            .Select(static target => (long.Parse(target.Key), Place.Parse($"{target.Value}")))];

    private void PushMarches(MarchPhase phase)
    {
        var marches = Targets().ConvertAll(target => CreateMapMarch(target.Id, target.Place, phase));
        var members = Tx.Sql.Column<long>("SELECT id FROM lords WHERE alliance = @0", AllianceId);
        foreach (var kingdomMarches in marches.GroupBy(static march => march.Int("kid")))
            Tx.Pushes.To(
                socket => socket.WatchedArea?.Kingdom == kingdomMarches.Key && members.Contains(socket.PlayerId),
                AckMapMarchSync, new JsonObject { ["marchInfo"] = new JsonArray([.. kingdomMarches]) });
        foreach (var (id, _) in Targets().Where(static target => target.Id < Lords.FirstNpcId))
            UpdateWarning(id, phase == MarchPhase.Out ? Arrival : 0);
    }

    private void UpdateWarning(long lordId, long arrival) =>
        Tx.Pushes.ToPlayer(lordId, AckSyncWatchTower, new JsonObject
        {
            ["type"] = (int)MarchAlert.Attack, ["marchId"] = MarchId(lordId), ["time"] = arrival,
        });
}
