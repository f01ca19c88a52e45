using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Technologies that the members research together. They are stored in the form that clients keep as "groupTech".
internal sealed partial class Alliance
{
    public JsonObject TechState => Data.GetOrAdd("tech");

    /// <summary>The technologies by id, each with its table rows by level.</summary>
    public IEnumerable<KeyValuePair<string, JsonNode?>> Technologies =>
        Tx.Tables["union_technology"].SelectMany(kind => kind.Value.Members());

    /// <summary>
    /// Returns the table row of a technology's current level, which also describes the step to the next level. Refuses
    /// the request if the technology doesn't exist.
    /// </summary>
    public JsonObject TechRow(string id) =>
        Technologies.FirstOrDefault(tech => tech.Key == id).Value.Tree($"{TechLevel(id)}")
        ?? throw RefusalException.Impossible();

    /// <summary>
    /// Returns the level that a technology has reached. While it is being researched, the stored level is already the
    /// next one.
    /// </summary>
    public int TechLevel(string id) =>
        TechState.Int($"tech_list.{id}.lv") - (IsResearching && TechState.Text("up_tech_id") == id ? 1 : 0);

    public bool IsResearching => TechState.Long("up_tech_time") > Tx.Now;

    public IEnumerable<JsonObject> TechBuffs() =>
        from tech in TechState["tech_list"].Members()
        let row = TechRow(tech.Key)
        where row.Int("activation") == 0
            || TechState.Text("skill_id") == tech.Key && TechState.Long("skill_end_time") > Tx.Now
        from effect in row["buff_effect"].Members()
        select new JsonObject { [$"{row.Int("target_f")}_{effect.Key}"] = effect.Value!.DeepClone() };

    /// <summary>
    /// Whether a technology still takes points or, if <paramref name="asEnergy"/> is set, a skill still takes energy.
    /// </summary>
    public bool CanReceiveDonation(string id, bool asEnergy) => TechRow(id) is var row && (asEnergy
        ? row.Int("activation") == 1 && TechLevel(id) > 0
            && TechState.Long($"tech_list.{id}.energy") < row.Long("POINT_E")
        : CanReceivePoints(row) && TechState.Long($"tech_list.{id}.exp") < row.Long("POINT_T")
            && TechState.Int($"tech_list.{id}.lv") == TechLevel(id));

    public void Donate(long donor, string id, bool asEnergy, int multiplier)
    {
        var row = TechRow(id);
        var path = $"tech_list.{id}.{(asEnergy ? "energy" : "exp")}";
        var points = row.Long("add_POINT_T") * multiplier;
        TechState.Set(path, Math.Min(row.Long(asEnergy ? "POINT_E" : "POINT_T"), TechState.Long(path) + points));
        AddStock(ScoreResource, points);
        // Updates the members' open screens.
        Tx.Pushes.ToAlliance(Id, AckItemDataSync, new JsonObject
        {
            ["counts"] = new JsonObject { ["groupTech." + path] = TechState.Long(path),
                ["groupTech.group_score"] = GetStock(ScoreResource) },
        });
        var donated = MemberData(donor).GetOrAdd("donated");
        foreach (var span in (int[])[1, 2, 3])
            donated[$"{span}"] =
                new JsonObject { ["points"] = GetDonatedPoints(donor, span) + points, ["in"] = CurrentPeriod(span) };
    }

    /// <param name="span">1 for today, 2 for this week, 3 for all time.</param>
    public long GetDonatedPoints(long donor, int span) =>
        Data.At($"seats.{donor}.donated.{span}") is var entry && entry.Long("in") == CurrentPeriod(span)
            ? entry.Long("points")
            : 0;

    public bool CanResearch(string id) =>
        !IsResearching && TechRow(id) is var row && CanReceivePoints(row)
        && TechState.Long($"tech_list.{id}.exp") >= row.Long("POINT_T");

    public void Research(string id, LordSummary by)
    {
        var row = TechRow(id);
        var level = TechLevel(id) + 1;
        var end = Tx.Now + row.Long("need_time");
        Spend(row["need_union_res"], SpentOnResearch, id, by);
        TechState.GetOrAdd("tech_list." + id).Merge(new JsonObject { ["lv"] = level, ["exp"] = 0 });
        (TechState["up_tech_id"], TechState["up_tech_time"]) = (id, end);
        NotifyChangeBy(by.Id);
        // Doesn't push skills: clients would apply a skill's effect when the research ends, although it begins only
        // when the skill is activated.
        if (row.Int("activation") == 0)
            Tx.Pushes.ToAlliance(
                Id, AckGroupTechUpdate, new JsonObject { ["id"] = id, ["lv"] = level, ["eTime"] = end });
        // Recalculates the buffs two seconds after the research ends. By then, clients have applied the technology by
        // themselves, but they know only its own share of a buff.
        Tx.Scheduler.Schedule(nameof(TechChanged), $"{Id} study", end + 2);
    }

    public bool IsCharged(string id) =>
        TechRow(id) is var row && row.Int("activation") == 1 && TechLevel(id) > 0
        && TechState.Long($"tech_list.{id}.energy") >= row.Long("POINT_E");

    public void ActivateSkill(string id)
    {
        var row = TechRow(id);
        if (!IsCharged(id))
            throw RefusalException.Impossible();
        if (TechState.Long("skill_cd_time") > Tx.Now)
            throw new RefusalException("union_skill_resting");
        var end = Tx.Now + row.Long("buff_time");
        TechState.Set($"tech_list.{id}.energy", 0);
        (TechState["skill_id"], TechState["skill_lv"]) = (id, TechLevel(id));
        (TechState["skill_end_time"], TechState["skill_cd_time"]) = (end, end + row.Long("cd_time"));
        TechChanged(Tx, $"{Id}");
        Tx.Scheduler.Schedule(nameof(TechChanged), $"{Id} skill", end);
    }

    [Scheduled]
    private static void TechChanged(Transaction tx, string key)
    {
        foreach (var member in Find(tx, long.Parse(key.Split(' ')[0]))?.Players ?? [])
            member.Recalculate();
    }

    private bool CanReceivePoints(JsonObject row) =>
        row.ContainsKey("POINT_T") && row["need_tech"].Amounts().All(need => TechLevel(need.Id) >= need.Amount);

    private long CurrentPeriod(int span) =>
        span switch { 1 => Tx.Now / Calendar.SecondsPerDay, 2 => Tx.Calendar.Latest("WEEK")!.Value.Number, _ => 0 };
}
