using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Automatic gathering: keeps sending a player's armies out to gather until the time that he has bought runs out.
/// </summary>
internal sealed class AutoGathering(Player player)
{
    private const int Off = 0, Running = 1, Paused = 2, SearchRadius = 40, ResourceTypeCount = 5;
    private const long RetrySeconds = 600;

    private JsonObject State => player.ServerData.GetOrAdd("auto_gathering");

    private JsonObject Rules => player.Tables["kelda_rule"];

    private long SecondsLeft =>
        Math.Max(0, State.ContainsKey("paused") ? State.Long("paused") : State.Long("end") - player.Now);

    public int Status => SecondsLeft == 0 ? Off : State.ContainsKey("paused") ? Paused : Running;

    private JsonObject AllowedGrades => State.Tree("grades") ?? Rules.Tree("ac_soldiers_grade")!;

    /// <summary>
    /// Schedules <see cref="SendGatherers"/> to run right after this transaction, unless automatic gathering is off or
    /// paused.
    /// </summary>
    public static void Resume(Player player)
    {
        if (new AutoGathering(player).Status == Running)
            player.Tx.Scheduler.Schedule(nameof(SendGatherers), player.Id, player.Now);
    }

    public void FillReply(JsonObject reply)
    {
        reply["info"] = new JsonObject { ["status"] = Status, ["totalTime"] = State.Long("total"),
            ["leftTime"] = SecondsLeft };
        reply["list"] = AllowedGrades.DeepClone();
        for (var preset = 1; preset <= Rules.Int("ac_troops"); preset++)
        {
            var march = MarchOf(preset);
            reply.Set($"data.{preset}", new JsonObject
            {
                ["march_id"] = $"{march?.Id}", ["res_id"] = ResourceOf(preset), ["run"] = march == null ? 0
                    : 1, ["hero"] = new JsonObject(),
                ["soldier"] = (march?.Army ?? Army.None).Soldiers.ToTree(),
            });
        }
    }

    public void AddTime(long seconds)
    {
        State["total"] = (SecondsLeft > 0 ? State.Long("total") : 0) + seconds;
        SetTimeLeft(SecondsLeft + seconds, isRunning: Status != Paused);
    }

    public void SetRunning(bool isRunning) => SetTimeLeft(SecondsLeft, isRunning);

    public void Clear() => player.ServerData.Remove("auto_gathering");

    public void ChooseResource(int preset, int resource)
    {
        if (preset < 1 || preset > Rules.Int("ac_troops") || resource is < 1 or > ResourceTypeCount)
            throw RefusalException.Impossible();
        State.Set($"resources.{preset}", resource);
    }

    public void SetAllowedGrades(List<(string Id, long Amount)> grades) => State["grades"] =
        grades.Count > 0
        && grades.TrueForAll(grade => Rules["ac_soldiers_grade_default"]![grade.Id]?.ToString() == $"{grade.Amount}")
            ? grades.ToTree()
            : throw new RefusalException("msg_type_ac");

    [Scheduled]
    private static void SendGatherers(Transaction tx, string id) =>
        new AutoGathering(tx.GetPlayer(Player.IdOf(id))).SendAll();

    private void SetTimeLeft(long seconds, bool isRunning)
    {
        State.Remove("paused");
        State[isRunning || seconds == 0 ? "end" : "paused"] = isRunning ? player.Now + seconds : seconds;
        Resume(player);
    }

    private int ResourceOf(int preset) => (int?)State.At($"resources.{preset}") ?? (preset - 1) % ResourceTypeCount + 1;

    private March? MarchOf(int preset) =>
        player.Tx.Marches.Of(player.Id).Find(march => march.Data.Int("preset") == preset);

    private void SendAll()
    {
        if (Status != Running)
            return;
        var (tx, (k, x, y)) = (player.Tx, player.Place);
        tx.Scheduler.Schedule(nameof(SendGatherers), player.Id, player.Now + RetrySeconds);
        for (var preset = 1; preset <= Math.Min(Rules.Int("ac_troops"), player.MarchLimit); preset++)
        {
            var marches = tx.Marches.Of(player.Id);
            if (marches.Count >= player.MarchLimit || MarchOf(preset) != null)
                continue;
            var cell = tx.Cells.In(
                new Area(k, x - SearchRadius, y - 2 * SearchRadius, x + SearchRadius, y + 2 * SearchRadius))
                .Where(cell => cell is { Kind: CellKind.Resource, OwnerId: 0, AllianceId: 0 }
                    && cell.Data.Int("type") == ResourceOf(preset))
                .OrderBy(cell => CellViews.Distance(player.Place, cell.Place))
                .FirstOrDefault(cell => !marches.Exists(march => march.Target == cell.Place)
                    && tx.Marches.RefusalFor(player, MarchType.Gather, cell) == null);
            if (cell != null && ChooseArmy(cell) is { } army)
                tx.Marches.Send(player, MarchType.Gather, cell.Place, army).Data["preset"] = preset;
        }
    }

    /// <summary>
    /// Chooses soldiers to gather a resource: only as many as can carry all of it, and at most a full army. Returns
    /// null if too few soldiers of the allowed grades are at home.
    /// </summary>
    private Army? ChooseArmy(Cell cell)
    {
        var allowed = player.SoldiersAtHome
            .FindAll(kind =>
                AllowedGrades.Amounts().Any(grade => grade.Amount == player.SoldierRow(kind.Id).Int("grade")));
        if (allowed.Sum(kind => kind.Amount) < Rules.Long("ac_soldiers"))
            return null;
        var army = Army.None;
        var remainingWeight = new CellViews(player.Tx).AmountLeft(cell)
            * GatherMarch.WeightOf(player.Tables, GatherMarch.ResourceOf(cell));
        foreach (var (id, count) in allowed)
        {
            var needed = (long)Math.Ceiling((remainingWeight - army.Capacity(player)) / player.SoldierRow(id)
                .Double("weight"));
            if (Math.Min(Math.Min(count, needed), player.ArmyLimit - army.Size) is > 0 and var taken)
                army.Soldiers.Add((id, taken));
        }
        return army;
    }
}
