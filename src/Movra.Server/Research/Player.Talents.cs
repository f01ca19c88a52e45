using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The talents of the page in use: "genius" has their levels, each of which took one point.</summary>
internal sealed partial class Player
{
    public int TalentLevel(string id) => Data.Int("genius." + id);

    /// <summary>A talent's rows by level, whatever its type.</summary>
    public JsonObject? Talent(string id) =>
        _tables["kelda_genius"].Select(type => type.Value.Tree(id)).FirstOrDefault(rows => rows != null);

    /// <summary>Learns up to so many levels, as far as the talent and the points go. One of its prerequisites must be met.</summary>
    public void LearnTalent(string id, int levels)
    {
        var rows = Talent(id) ?? throw new Refusal("msg_impossible_check");
        var level = TalentLevel(id);
        if (level >= rows.Count - 1)
            throw new Refusal("msg_code_118");
        if (rows.Tree($"{level}.need_tech") is { } needs && !needs.Amounts().Any(need => TalentLevel(need.Id) >= need.Amount))
            throw new Refusal("lord_talents_10");
        var learnt = Math.Min(Math.Min(levels, rows.Count - 1 - level), Data.Int("genius_point"));
        if (learnt < 1)
            throw new Refusal("msg_talent_no_points");
        Data.Set("genius." + id, level + learnt);
        Data["genius_point"] = Data.Int("genius_point") - learnt;
        Data.Set("genius_page.used_point", Data.Int("genius_page.used_point") + learnt);
        Recount();
    }

    /// <summary>Learns the first prerequisite of a talent as far as it takes.</summary>
    /// <returns>That prerequisite.</returns>
    public string UnlockTalent(string id)
    {
        var (need, level) = Talent(id).At($"{TalentLevel(id)}.need_tech").Amounts().FirstOrDefault();
        if (need == null || TalentLevel(need) >= level)
            throw new Refusal("msg_impossible_check");
        LearnTalent(need, (int)level - TalentLevel(need));
        return TalentLevel(need) >= level ? need : throw new Refusal("msg_talent_no_points");
    }
}
