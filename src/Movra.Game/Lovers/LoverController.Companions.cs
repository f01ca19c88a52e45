namespace Movra.Game;

// Data about companions, their skills and the street.
public partial class LoverController
{
    private const int SkillSlots = 4;

    public static JsonTree GetCompanionRow(string id) => Table("girls").SubTree(id);

    public static List<(string Key, JsonTree Row)> GetAllGirls() =>
        [.. Table("girls").SubTrees().Where(static girl => girl.Row.GetInt("type") == 1)
            .OrderBy(static girl => girl.Row.GetInt("sort"))];

    /// <summary>
    /// Returns a companion's costumes. Each entry has a costume id as its key and the closeness that unlocks the
    /// costume as its value.
    /// </summary>
    public static List<JsonTree> GetDressList(string id) => GetCompanionRow(id).GetSubJsonTreeList("suit");

    /// <summary>
    /// Returns a companion's skills. Each entry has a skill id as its key and the closeness that unlocks the skill as
    /// its value.
    /// </summary>
    public static List<JsonTree> GetGirlSkillId(string id) =>
        [.. Enumerable.Range(1, SkillSlots).Select(slot => GetCompanionRow(id).GetSubJsonTree($"skill_{slot}"))
            .OfType<JsonTree>()];

    /// <summary>
    /// Returns the last entry of a tree as an id and a number. Costumes, skills and prices are stored in this form.
    /// </summary>
    public static ID_Count GetLastPair(JsonTree tree) =>
        JsonTree.ToID_CountArray(tree).LastOrDefault(new ID_Count("", 0));

    public static JsonTree? GetSkillCfg(string id, int lv) => ConfigManager.GetConfig("g_skill_effect", $"{id}_{lv}");

    /// <summary>Returns the table row with the training and the items that a skill needs for its next level.</summary>
    public static JsonTree GetSkillUpgradeRow(JsonTree? effect) =>
        Table("g_skill_advance").SubTree($"{effect?.GetInt("quality")}.{effect?.GetInt("lv")}");

    public static string GetBuffName(JsonTree skill) => Localization.Get("buff_name_" + GetBuffId(skill));

    public static string GetBuffValue(JsonTree? skill) => GetBuffValue(skill, skill, 0);

    /// <param name="progress">The progress towards the next level, from 0 to 1.</param>
    public static string GetBuffValue(JsonTree? currentSkill, JsonTree? nextSkill, float progress)
    {
        if (currentSkill is null || nextSkill is null)
            return "";
        var path = "effect." + GetEffectName(currentSkill);
        var value = currentSkill.GetFloat(path) + (nextSkill.GetFloat(path) - currentSkill.GetFloat(path)) * progress;
        var sign = currentSkill.GetInt("judge") == 1 ? "+" : "-";
        return Table("kelda_buff_type").GetInt(GetBuffId(currentSkill) + ".percentage") == 1
            ? $"{sign}{value * 100:0.##}%"
            : $"{sign}{value:G7}";
    }

    /// <summary>Returns the choices that the player has in a townsperson's story.</summary>
    public static List<JsonTree> GetEvent(string id, int taskLimit) => [.. Table("event_task").SubTrees()
        .SelectMany(static row => row.Row.SubTrees().Take(1), static (_, choice) => choice.Row)
        .Where(choice => choice.GetString("task") == id && choice.GetInt("task_limit") == taskLimit)];

    /// <summary>Whether a companion has joined the player.</summary>
    public bool IsMarried(string id) => Lover(id).GetInt("Love") == 1;

    public JsonTree? GetGirlInfo(string id) => ladyInfo.GetSubJsonTree("PYList." + id);

    /// <summary>Returns a companion's data, or an empty tree if the player hasn't met her yet.</summary>
    public JsonTree Lover(string id) => GetGirlInfo(id) ?? JsonTree.Empty;

    /// <summary>
    /// Returns the suffix for the names of a companion's texts, pictures and models: "_m" for a man, otherwise an empty
    /// string.
    /// </summary>
    public string GetGenderSuffix(string id) => Lover(id).GetInt("sex") == 1 ? "_m" : "";

    public string NameOf(string id) => Localization.Get(GetCompanionRow(id).GetString("name") + GetGenderSuffix(id));

    public string GetModelName(string id) =>
        (Lover(id).GetString("SuitOn") is { Length: > 0 } suit
            ? suit : GetCompanionRow(id).GetString("model")) + GetGenderSuffix(id);

    /// <summary>Returns how many hearts each visit to a companion has brought.</summary>
    public int GetHeartsPerVisit(JsonTree call) =>
        DivideOrZero(Lover(call.GetString("Id")).GetInt("D4_offset"), call.GetInt("Num"));

    public List<string> GetAllGirlsId() =>
        [.. GetAllGirls().Select(static girl => girl.Key).OrderByDescending(IsMarried)];

    public int MarriedGirlsNum() => GetAllGirlsId().Count(IsMarried);

    public JsonTree GetGirlSkillInfo(string loverId, string skillId) =>
        ladyInfo.GetSubJsonTree($"SkillList.{loverId}.{skillId}") ?? JsonTree.Create("culture", 0, "lv", 1);

    public int GetSkillResetTimes(string loverId, string skillId) =>
        ladyInfo.GetInt($"resetSkillLog.{loverId}.{skillId}");

    /// <summary>Whether a companion has costumes that the player hasn't seen yet.</summary>
    public bool RedDress(string id) => Lover(id).GetInt("n_s_c") > 0;

    /// <summary>Returns the number of roses, with which the player can play the cup game.</summary>
    public int RedGame() => Items.GetItemCount(GAME_ITEM);

    /// <summary>Returns the number of gifts that the player has for companions.</summary>
    public int RedGift() => Items.GetItemIDsByType((int)enItemType.LOVER_GIFT).Sum(Items.GetItemCount);

    /// <summary>Whether to show a badge because a companion's skill can be improved.</summary>
    public bool RedSkill(string id) => IsSkillReminderOn(id) && GetGirlSkillId(id).Select(GetLastPair).Any(skill =>
    {
        var state = GetGirlSkillInfo(id, skill.id);
        var advance = GetSkillUpgradeRow(GetSkillCfg(skill.id, state.GetInt("lv")));
        if (Lover(id).GetInt("D2") < skill.count || advance.GetInt("train") == 0)
            return false;
        var talent = GetLastPair(advance.SubTree("need_talent"));
        return state.GetFloat("culture") < advance.GetInt("train")
            ? Lover(id).GetInt("D4") >= GetLastPair(advance.SubTree("train_consume")).count
            : Items.GetItemCount(talent.id) >= talent.count;
    });

    public bool IsSkillReminderOn(string loverId) => PreferenceStore.Current.GetInt(ReminderKey(loverId), 1) == 1;

    /// <summary>Sets whether badges point out that a companion's skills can be improved.</summary>
    public void NeedSkillRed(string loverId, bool isOn) =>
        PreferenceStore.Current.SetInt(ReminderKey(loverId), isOn ? 1 : 0);

    public bool HasRed(string id) => RedDress(id) || RedGame() > 0 || RedSkill(id) || RedGift() > 0;

    public bool LoverRed() => GetAllGirlsId().Where(IsMarried).Any(id => GetCurCall() > 0 || HasRed(id));

    private static string GetEffectName(JsonTree skill) => skill.SubTree("effect").Keys.LastOrDefault("");

    private static string GetBuffId(JsonTree skill) => $"{skill.GetString("target_f")}_{GetEffectName(skill)}";

    private string ReminderKey(string loverId) => $"{propCtl.GetString("lord.uid")}_LoverSkill_{loverId}";
}
