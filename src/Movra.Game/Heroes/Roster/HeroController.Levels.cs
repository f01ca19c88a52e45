namespace Movra.Game;

// Calculates and changes the levels of heroes: their costs, the maximum level, and how many soldiers a hero can lead.
public partial class HeroController
{
    private static IEnumerable<JsonTree> LevelRows =>
        (ConfigManager.GetConfig("hero_exp") ?? JsonTree.Empty).Values.OfType<JsonTree>();

    /// <summary>Returns the cost of raising a hero from one level to another.</summary>
    public static HeroLevelCost GetHeroLvUpCondition(int cur_lv, int target_lv)
    {
        var (from, to) = (LevelRow(cur_lv), LevelRow(target_lv));
        return new HeroLevelCost(Difference("exp_need"), Difference("crystal_need"), Difference("need_dust"));

        int Difference(string column) => int.CreateSaturating(Math.Max(0, to.GetInt64(column) - from.GetInt64(column)));
    }

    public static HeroLevelCost GetHeroNextLvUpCondition(int cur_lv) => GetHeroLvUpCondition(cur_lv, cur_lv + 1);

    public static int GetHeroMaxLevel(int quality, int grade, int star) =>
        StarRow(grade, quality, star).GetInt("lv_limit");

    /// <summary>Returns the highest level that the hero can reach with its current quality and stars.</summary>
    public static int GetHeroMaxLevel(JsonTree hero) =>
        GetHeroMaxLevel(hero.GetInt("quality"), GradeOf(hero), hero.GetInt("star"));

    /// <summary>Returns the highest level that can be reached with the given total experience.</summary>
    public static int GetLevelByExp(int exp) => LevelRule.LevelAt(
        exp, LevelRows.Select(static row => (row.GetInt("hero_lv"), row.GetInt64("exp_need"))));

    /// <summary>
    /// Returns the data for an experience bar. "level" is the last level whose required experience the hero has
    /// exceeded, "rExp" the hero's experience, and "nExp" the experience that the next level requires. At the highest
    /// level, "rExp" and "nExp" are missing.
    /// </summary>
    public static JsonTree GetHeroLevelAndExp(JsonTree hero)
    {
        var progress = JsonTree.Create("level", 0);
        var exp = hero.GetInt("exp");
        foreach (var row in LevelRows)
        {
            if (row.GetInt("exp_need") >= exp)
            {
                (progress["rExp"], progress["nExp"]) = (exp, row.GetInt("exp_need"));
                break;
            }
            progress["level"] = row.GetInt("hero_lv");
        }
        return progress;
    }

    /// <summary>Returns the total experience at which a level begins.</summary>
    public static int GetHeroLevelupNeedExp(int level) => LevelRow(level).GetInt("exp_need");

    public static int GetHeroLevelupNeedExp(JsonTree hero) => GetHeroLevelupNeedExp(hero.GetInt("level"));

    public static int GetStarArmyLimit(int grade, int quality, int star) =>
        StarRow(grade, quality, star).GetInt("army_limit");

    public static int GetStarArmyLimit(JsonTree hero) =>
        GetStarArmyLimit(GradeOf(hero), hero.GetInt("quality"), hero.GetInt("star"));

    public static int GetQualityArmyLimit(int quality, int grade) =>
        grade is 3 or 4
            ? ConfigManager.GetConfig("hero_advance", $"{quality}_1")?.GetInt($"army_limit_{grade - 2}") ?? 0
            : 0;

    public static int GetQualityArmyLimit(JsonTree hero) => GetQualityArmyLimit(hero.GetInt("quality"), GradeOf(hero));

    public static int GetHeroLvArmyLimit(int level) => LevelRow(level).GetInt("army_limit");

    public static int GetHeroLvArmyLimit(JsonTree hero) => GetHeroLvArmyLimit(hero.GetInt("lv"));

    /// <summary>Returns the number of soldiers that a hero can lead.</summary>
    public static int GetHeroArmyLimit(JsonTree hero) =>
        GetQualityArmyLimit(hero) + GetStarArmyLimit(hero) + GetHeroLvArmyLimit(hero);

    /// <summary>
    /// Returns the highest level that the hero can ever reach: the limit at the highest quality with all stars.
    /// </summary>
    public int GetHeroMaxGradeQualityStarLevel(JsonTree hero) =>
        GetHeroMaxLevel(MaxQualityOf(hero), GradeOf(hero), hero.GetInt("max_star", MaxStar));

    /// <summary>
    /// Whether the player can raise a hero above the level <paramref name="lv"/> at the given cost. Always false,
    /// without a message, for a hero in the magic door.
    /// </summary>
    /// <param name="show_message">Whether to show the player why the hero can't be raised.</param>
    public bool CheckHeroCanUpLV(JsonTree hero, int lv, HeroLevelCost cost, bool show_message)
    {
        if (Object.FindMagicDoorController()?.CheckHeroIsInLan(hero.GetString("id")) > 0)
            return false;
        var cap = GetHeroMaxLevel(hero);
        var reason = cap >= 1 && lv >= cap
            ? lv == GetHeroMaxGradeQualityStarLevel(hero) ? "castle_tipsB3" : "Hero_inten_equi1"
            : Lord.Hep < cost.Exp ? "Hero_inten_equi5"
            : Lord.M < cost.Money ? Shortage.GetNotEnoughMessage("M")
            : Lord.H_dust < cost.Dust ? "Hero_inten_equi6"
            : null;
        if (reason is not null && show_message)
            UIMgr.instance.ShowMessage(reason);
        return reason is null;
    }

    public bool HeroCanUpLV(JsonTree hero, bool show_message) =>
        CheckHeroCanUpLV(hero, hero.GetInt("lv"), GetHeroNextLvUpCondition(hero.GetInt("lv")), show_message);

    /// <summary>
    /// Returns the highest level that the player can raise the hero to now, or 0 if the player doesn't own the hero.
    /// </summary>
    public int CheckHeroCanUpMaxLv(string hero_id)
    {
        if (GetHeroServerDataByID(hero_id) is not { } hero)
            return 0;
        var currentLevel = hero.GetInt("lv");
        var cap = GetHeroMaxLevel(hero);
        var level = currentLevel;
        while (level < cap && CheckHeroCanUpLV(hero, level, GetHeroLvUpCondition(currentLevel, level + 1), false))
            level++;
        return level;
    }

    /// <summary>
    /// Returns the "level" that a hero would reach with additional experience, at most the lord's level. Treats
    /// "exp_need" as the cost of a single level, not as a total.
    /// </summary>
    public int GetAddExpHeroLevel(JsonTree hero, int add_exp)
    {
        var level = hero.GetInt("level");
        var exp = hero.GetInt("exp") + add_exp;
        while (exp >= GetHeroLevelupNeedExp(level) && level < Lord.level)
            exp -= GetHeroLevelupNeedExp(level++);
        return level;
    }

    /// <summary>
    /// Returns the experience that a hero still needs to reach the lord's level, or the hero's own maximum level if
    /// that is lower.
    /// </summary>
    public int GetHeroCanAddExp(JsonTree hero) =>
        Math.Max(0, GetHeroLevelupNeedExp(Math.Min(Lord.level, GetMaxLevelByItems(hero))) - hero.GetInt("exp"));

    /// <summary>
    /// Returns the experience that a hero can still receive without rising above the lord's level or its own maximum
    /// level.
    /// </summary>
    public int GetHeroCanAddExp(string hero_id)
    {
        if (GetHeroServerDataByID(hero_id) is not { } hero || hero.GetInt("lv") > Lord.level)
            return 0;
        if (GetMaxLevelByItems(hero) <= Lord.level)
            return GetHeroCanAddExp(hero);
        var exp = hero.GetInt("exp");
        if (GetHeroLevelupNeedExp(Lord.level + 1) is not 0 and var nextLevelExp)
            return nextLevelExp - exp - 1;
        var lordLevelExp = GetHeroLevelupNeedExp(Lord.level);
        return hero.GetInt("lv") == Lord.level || lordLevelExp < exp ? 0 : lordLevelExp - exp - 1;
    }

    public void SetHeroExp(string hero_id, int exp) =>
        Store.UpdatePropertySet(new JsonTree { [PathOf(hero_id, "exp")] = exp });

    /// <param name="sword">The hero's new power; null leaves the power unchanged.</param>
    public void SetHeroLv(string hero_id, int lv, int? sword = null)
    {
        var changes = new JsonTree { [PathOf(hero_id, "lv")] = lv };
        Object.GetSkillController().SetUpdateSkillLevelToJsonTree(hero_id, lv, changes);
        if (sword is { } power)
            SetHeroSwordToJsonTree(hero_id, power, changes);
        Store.UpdatePropertySet(changes);
    }

    /// <summary>
    /// Saves a hero's level, experience and power from the reply to a request that gave the hero experience.
    /// </summary>
    public void SetHeroLv(JsonTree reply)
    {
        var (id, exp) = (reply.GetString("hero_idu"), reply.GetInt("exp"));
        SetHeroSword(id, reply.GetInt("sword"));
        Store.UpdatePropertySet(new JsonTree { [PathOf(id, "lv")] = GetLevelByExp(exp), [PathOf(id, "exp")] = exp });
    }

    private static JsonTree LevelRow(int level) =>
        ConfigManager.GetConfig("hero_exp", "herolv_" + level) ?? JsonTree.Empty;

    /// <summary>
    /// Returns the highest level that a hero can reach with experience items. Returns 0 for a hero in the magic door,
    /// who can't use them.
    /// </summary>
    private int GetMaxLevelByItems(JsonTree hero) =>
        Object.FindMagicDoorController()?.CheckHeroIsInLan(hero.GetString("id")) > 0 ? 0
            : GetHeroMaxLevel(hero) is > 0 and var cap ? cap : int.MaxValue;
}
