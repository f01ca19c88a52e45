using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's companion, stored as an entry of "PYList": "D1" is her favour, "D2" her closeness, "D3" her charm, and "D4"
/// the hearts that are spent on her skills.
/// </summary>
internal sealed class Companion(Player player, string id, JsonObject record)
{
    /// <summary>The companion who is always guarded by the hero who represents the lord.</summary>
    public const string FirstId = "MM1";

    private const int Male = 1, Female = 2;

    public string Id => id;

    public JsonObject Record => record;

    public int Closeness => record.Int("D2");

    public bool IsClosest => Closeness >= Row.Int("intimacy_limit");

    private JsonNode Row => player.Tables["girls"][id]!;

    private IEnumerable<(string Id, long Amount)> Suits =>
        Row.At("suit").Members().SelectMany(suit => suit.Value.Amounts());

    private IEnumerable<string> UnlockedSkills => Enumerable.Range(1, 4)
        .SelectMany(slot => Row[$"skill_{slot}"].Amounts())
        .Where(skill => skill.Amount <= Closeness).Select(skill => skill.Id);

    public void AddToAttribute(string attribute, long amount) => record[attribute] = record.Long(attribute) + amount;

    public void Join()
    {
        (record["Love"], record["sex"], record["SuitOn"]) = (1, Female, Suits.First().Id);
        AddToAttribute("D3", Row.Int("charm"));
        player.Gain(player.Tables["family"]["dowry"]);
    }

    /// <summary>Lets the lord meet her in the street; returns whether this made her join him.</summary>
    public bool MeetInStreet()
    {
        if (record.Int("Love") == 1)
        {
            AddCloseness(Row.Int("train_add_intimacy"));
            return false;
        }
        AddToAttribute("D1", Row.Int("train_add"));
        if (record.Int("D1") < Row.Int("train_limit"))
            return false;
        Join();
        return true;
    }

    public void CheckNotClosest()
    {
        if (IsClosest)
            throw new RefusalException("lover_closest");
    }

    public void AddCloseness(long amount)
    {
        var before = Closeness;
        record["D2"] = Math.Min(before + amount, Row.Int("intimacy_limit"));
        AddToAttribute("n_s_c", Suits.Count(suit => suit.Amount > before && suit.Amount <= Closeness));
    }

    /// <summary>
    /// Gives her a number of the same item. If the item increases her closeness, uses no more than she needs to reach
    /// the limit.
    /// </summary>
    public void GiveItems(string item, int count)
    {
        if (!player.Tables["girl_award"].Any(gift => gift.Value!.ToString() == item))
            throw RefusalException.Impossible();
        var effect = player.Tables["item"].At(item + ".effect");
        var closenessPerItem = effect.Int("intimacy");
        if (closenessPerItem > 0)
        {
            CheckNotClosest();
            count = Math.Min(count, (Row.Int("intimacy_limit") - Closeness - 1) / closenessPerItem + 1);
        }
        player.ChangeGoods(item, -count);
        AddCloseness((long)closenessPerItem * count);
        AddToAttribute("D3", effect.Long("charm") * count);
        AddToAttribute("D4", effect.Long("point") * count);
    }

    public void Dress(string suit) => record["SuitOn"] =
        Suits.Any(row => row.Id == suit && row.Amount <= Closeness)
            ? suit
            : throw new RefusalException("change_clothe_locked");

    public void ChangeSex() =>
        record["sex"] = Row.Int("man") == 1
        ? Female + Male - record.Int("sex") : throw RefusalException.Impossible();

    /// <summary>Trains a skill by the given number of steps, but by no more than its next level needs.</summary>
    public void TrainSkill(string skill, int steps)
    {
        var state = GetSkillState(skill);
        var advance = AdvanceRow(skill, state.Int("lv"));
        steps = Math.Min(steps, advance.Int("train") - state.Int("culture"));
        if (steps < 1)
            throw new RefusalException("word_maxLevel");
        AddToAttribute("D4", -steps * PriceOfStep(advance));
        if (record.Int("D4") < 0)
            throw new RefusalException("lover_no_hearts");
        state["culture"] = state.Int("culture") + steps;
    }

    public void LevelUpSkill(string skill)
    {
        var state = GetSkillState(skill);
        var advance = AdvanceRow(skill, state.Int("lv"));
        if (advance.Int("train") == 0 || state.Int("culture") < advance.Int("train"))
            throw RefusalException.Impossible();
        foreach (var (item, count) in advance.At("need_talent").Amounts())
            player.ChangeGoods(item, -count);
        state["lv"] = state.Int("lv") + 1;
        state["culture"] = 0;
    }

    /// <summary>Resets a skill and refunds its whole cost. Each skill can be reset once.</summary>
    public void ResetSkill(string skill)
    {
        var state = GetSkillState(skill);
        var log = player.Data.GetOrAdd("ladyInfo.resetSkillLog." + id);
        if (log.Int(skill) > 0 || state.Int("lv") == 1 && state.Int("culture") == 0)
            throw new RefusalException("reset_skill_none");
        AddToAttribute("D4", state.Int("culture") * PriceOfStep(AdvanceRow(skill, state.Int("lv"))));
        foreach (var advance in Enumerable.Range(1, state.Int("lv") - 1).Select(level => AdvanceRow(skill, level)))
        {
            AddToAttribute("D4", advance.Int("train") * PriceOfStep(advance));
            player.Gain(advance.At("need_talent"));
        }
        (state["lv"], state["culture"], log[skill]) = (1, 0, 1);
    }

    /// <summary>
    /// Returns the buffs of her unlocked skills. Each training step brings a buff closer to its value at the next
    /// level.
    /// </summary>
    public IEnumerable<JsonObject> Buffs() => UnlockedSkills.Select(skill =>
    {
        var state = player.Data.At($"ladyInfo.SkillList.{id}.{skill}");
        var level = Math.Max(1, state.Int("lv"));
        var (current, next) = (EffectRow(skill, level), EffectRow(skill, level + 1));
        var key = current.At("effect").Members().Last().Key;
        var value = double.Lerp(
            current.Double("effect." + key), next.Double("effect." + key),
            state.Double("culture") / Math.Max(1, AdvanceRow(skill, level).Int("train")));
        return new JsonObject { [$"{current.Text("target_f")}_{key}"] = value };
    });

    private static long PriceOfStep(JsonNode? advance) => advance.At("train_consume").Amounts().FirstOrDefault().Amount;

    private JsonNode? EffectRow(string skill, int level) => player.Tables["g_skill_effect"][$"{skill}_{level}"];

    private JsonNode? AdvanceRow(string skill, int level) =>
        player.Tables["g_skill_advance"].At($"{EffectRow(skill, level).Text("quality")}.{level}");

    private JsonObject GetSkillState(string skill)
    {
        var state = UnlockedSkills.Contains(skill)
            ? player.Data.GetOrAdd($"ladyInfo.SkillList.{id}.{skill}")
            : throw RefusalException.Impossible();
        state["lv"] ??= 1;
        state["culture"] ??= 0;
        return state;
    }
}
