using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>What the members research together. It is kept in the form that clients know as "groupTech".</summary>
internal sealed partial class Alliance
{
    public JsonObject Tech => Data.Need("tech");

    /// <summary>Each technology's rows by level.</summary>
    public IEnumerable<KeyValuePair<string, JsonNode?>> Technologies =>
        Turn.Tables["union_technology"].SelectMany(kind => kind.Value.Members());

    /// <summary>The row of the level that holds, which tells of the step to the next.</summary>
    public JsonObject TechRow(string id) =>
        Technologies.FirstOrDefault(tech => tech.Key == id).Value.Tree($"{TechLevel(id)}")
        ?? throw Refusal.Impossible();

    public int TechLevel(string id) =>
        Tech.Int($"tech_list.{id}.lv") - (IsStudying && Tech.Text("up_tech_id") == id ? 1 : 0);

    public bool IsStudying => Tech.Number("up_tech_time") > Turn.Now;

    public IEnumerable<JsonObject> TechBuffs() =>
        from tech in Tech["tech_list"].Members()
        let row = TechRow(tech.Key)
        where row.Int("activation") == 0
            || Tech.Text("skill_id") == tech.Key && Tech.Number("skill_end_time") > Turn.Now
        from effect in row["buff_effect"].Members()
        select new JsonObject { [$"{row.Int("target_f")}_{effect.Key}"] = effect.Value!.DeepClone() };

    /// <summary>Whether a technology still takes points, or a skill energy.</summary>
    public bool TakesDonation(string id, bool asEnergy) => TechRow(id) is var row && (asEnergy
        ? row.Int("activation") == 1 && TechLevel(id) > 0
            && Tech.Number($"tech_list.{id}.energy") < row.Number("POINT_E")
        : IsOpenTech(row) && Tech.Number($"tech_list.{id}.exp") < row.Number("POINT_T")
            && Tech.Int($"tech_list.{id}.lv") == TechLevel(id));

    public void Donate(long donor, string id, bool asEnergy, int multiple)
    {
        var row = TechRow(id);
        var path = $"tech_list.{id}.{(asEnergy ? "energy" : "exp")}";
        var points = row.Number("add_POINT_T") * multiple;
        Tech.Set(path, Math.Min(row.Number(asEnergy ? "POINT_E" : "POINT_T"), Tech.Number(path) + points));
        AddStock(Score, points);
        // The members' open screens follow.
        Turn.Pushes.ToAlliance(Id, AckItemDataSync, new JsonObject
        {
            ["counts"] = new JsonObject { ["groupTech." + path] = Tech.Number(path),
                ["groupTech.group_score"] = Stock(Score) },
        });
        var given = Seat(donor).Need("donated");
        foreach (var span in (int[])[1, 2, 3])
            given[$"{span}"] = new JsonObject { ["points"] = Donated(donor, span) + points, ["in"] = SpanNow(span) };
    }

    /// <param name="span">1 today, 2 this week, 3 ever.</param>
    public long Donated(long donor, int span) =>
        Data.At($"seats.{donor}.donated.{span}") is var given && given.Number("in") == SpanNow(span)
            ? given.Number("points")
            : 0;

    public bool CanStudy(string id) =>
        !IsStudying && TechRow(id) is var row && IsOpenTech(row)
        && Tech.Number($"tech_list.{id}.exp") >= row.Number("POINT_T");

    public void Study(string id, LordSummary by)
    {
        var row = TechRow(id);
        var level = TechLevel(id) + 1;
        var end = Turn.Now + row.Number("need_time");
        Spend(row["need_union_res"], SpentOnStudy, id, by);
        Tech.Need("tech_list." + id).Merge(new JsonObject { ["lv"] = level, ["exp"] = 0 });
        (Tech["up_tech_id"], Tech["up_tech_time"]) = (id, end);
        TellChangeBy(by.Id);
        // A skill does nothing until it is activated, so clients mustn't take its effect for a lasting one.
        if (row.Int("activation") == 0)
            Turn.Pushes.ToAlliance(
                Id, AckGroupTechUpdate, new JsonObject { ["id"] = id, ["lv"] = level, ["eTime"] = end });
        // After the clients' own timers, which know only this technology's share of a buff.
        Turn.Agenda.Set(nameof(TechChanged), $"{Id} study", end + 2);
    }

    public void ActivateSkill(string id)
    {
        var row = TechRow(id);
        var energy = $"tech_list.{id}.energy";
        if (row.Int("activation") != 1 || TechLevel(id) < 1 || Tech.Number(energy) < row.Number("POINT_E"))
            throw Refusal.Impossible();
        if (Tech.Number("skill_cd_time") > Turn.Now)
            throw new Refusal("union_skill_resting");
        var end = Turn.Now + row.Number("buff_time");
        Tech.Set(energy, 0);
        (Tech["skill_id"], Tech["skill_lv"]) = (id, TechLevel(id));
        (Tech["skill_end_time"], Tech["skill_cd_time"]) = (end, end + row.Number("cd_time"));
        TechChanged(Turn, $"{Id}");
        Turn.Agenda.Set(nameof(TechChanged), $"{Id} skill", end);
    }

    [Due]
    private static void TechChanged(Turn turn, string key)
    {
        foreach (var member in Find(turn, long.Parse(key.Split(' ')[0]))?.Players ?? [])
            member.Recount();
    }

    private bool IsOpenTech(JsonObject row) =>
        row.ContainsKey("POINT_T") && row["need_tech"].Amounts().All(need => TechLevel(need.Id) >= need.Amount);

    private long SpanNow(int span) =>
        span switch { 1 => Turn.Now / Calendar.Day, 2 => Turn.Calendar.Latest("WEEK")!.Value.Number, _ => 0 };
}
