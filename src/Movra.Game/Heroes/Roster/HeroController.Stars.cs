namespace Movra.Game;

// Handles the stars and qualities of heroes. Each star costs soul stones. A hero with all stars can train for the next
// quality, where it starts again with one star.
public partial class HeroController
{
    private const int TrainingPhaseCount = 4;
    private const int SevenDayStarTaskId = 10;

    private JsonTree? _heroGradeMaxQuality;

    /// <summary>The heroes with the most stars. Only <see cref="GetMaxHeroStar"/> updates this list.</summary>
    public List<string> maxStarHeros { get; } = [];

    public static int GetHeroInitStar(string hero_id) => GetHeroRow(hero_id).GetInt("star");

    public static int GetHeroStar(JsonTree hero) => hero.GetInt("star");

    /// <summary>
    /// Returns the number of soul stones that a star costs at the given quality. For a hero's initial star, this is the
    /// price of summoning the hero.
    /// </summary>
    public static int GetStoneCost(string hero_id, int quality, int star) =>
        ConfigManager.GetConfig("hero_soulstone", hero_id)?.GetInt($"{quality}.{star}") ?? 0;

    /// <summary>
    /// Returns the row of "hero_advance" for the phase of training that the progress is in, or null if no phase
    /// includes the progress.
    /// </summary>
    public static JsonTree? GetBreckCfg(int quality, int brech)
    {
        for (var phase = 1; phase <= TrainingPhaseCount; phase++)
            if (ConfigManager.GetConfig("hero_advance", $"{quality}_{phase}") is { } row
                && row.GetInt("lower_limit") <= brech && brech <= row.GetInt("upper_limit"))
                return row;
        return null;
    }

    public static JsonTree QualityLevelToQuality(int level)
    {
        if (ConfigManager.GetConfig("level2quality", level) is { } row)
            return row;
        GlobalManager.LogException(new ArgumentException($"hero quality level out of range, level:{level}"));
        return JsonTree.Create("quality", 1, "sub_quality", 0);
    }

    public int GetHeroStar(string hero_id) =>
        GetHeroServerDataByID(hero_id)?.GetInt("star") ?? GetHeroInitStar(hero_id);

    /// <summary>Returns the highest number of stars among the player's heroes, or -1 if there are no heroes.</summary>
    public int GetMaxHeroStar()
    {
        var max = this.Select(static hero => hero.GetInt("star")).DefaultIfEmpty(-1).Max();
        maxStarHeros.Clear();
        maxStarHeros.AddRange(
            this.Where(hero => hero.GetInt("star") == max).Select(static hero => hero.GetString("id")));
        return max;
    }

    /// <summary>Returns the highest quality that heroes can reach, by grade.</summary>
    public JsonTree GetHeroGradeMaxQuality()
    {
        if (_heroGradeMaxQuality is not null)
            return _heroGradeMaxQuality;
        _heroGradeMaxQuality = new JsonTree();
        foreach (var (grade, qualities) in ConfigManager.GetConfig("hero_star") ?? JsonTree.Empty)
            _heroGradeMaxQuality[grade] = (qualities as JsonTree)?.Count ?? 0;
        return _heroGradeMaxQuality;
    }

    /// <summary>
    /// Whether the player has enough soul stones to summon a hero from <see cref="GetNoActivateHeros"/>. Heroes without
    /// a price can't be summoned.
    /// </summary>
    public bool CanSummon(JsonTree hero) => GetSummonProgress(hero) >= 1;

    /// <summary>
    /// Returns the player's soul stones for summoning a hero as a fraction of the price. 1 or more is enough. Returns 0
    /// for a hero without a price.
    /// </summary>
    public float GetSummonProgress(JsonTree hero) =>
        GetStoneCost(hero.GetString("id"), hero.GetInt("quality"), hero.GetInt("star")) is > 0 and var need
            ? (float)Items.GetItemCount(hero.GetString("soulstone")) / need
            : 0;

    public bool HeroCanUpStar(JsonTree? hero) => HeroCanUpStar(hero, out _, out _);

    public bool HeroCanUpStar(JsonTree? hero, out int owned, out int needed)
    {
        (owned, needed) = (0, 0);
        if (hero is null || hero.IsEmpty || hero.GetInt("star") >= hero.GetInt("max_star", MaxStar))
            return false;
        var id = hero.GetString("id");
        (owned, needed) =
            (Items.GetItemCount(GetStoneId(id)), GetStoneCost(id, hero.GetInt("quality"), hero.GetInt("star") + 1));
        return owned >= needed;
    }

    public bool CanStarUp(JsonTree? hero) => HeroCanUpStar(hero);

    /// <param name="check_item">Whether the player must also have the items for the next step of training.</param>
    public bool HeroCanUpQuality(JsonTree? hero, bool check_item)
    {
        if (hero is null || hero.IsEmpty || hero.GetInt("star") < hero.GetInt("max_star")
            || hero.GetInt("quality") >= MaxQualityOf(hero))
            return false;
        if (!check_item)
            return true;
        if (GetBreckCfg(hero.GetInt("quality"), hero.GetInt("brech")) is not { } phase)
            return false;
        var items = phase.GetSubJsonTree("train_consume") ?? JsonTree.Empty;
        return items.GetKeys() is not [.., var item] || Items.GetItemCount(item) >= items.GetInt(item);
    }

    public bool CanQualityUp(JsonTree? hero) => HeroCanUpQuality(hero, true);

    /// <param name="reduceStone">The number of soul stones that the star cost.</param>
    public void SetHeroStarData(string hero_id, int star, int reduceStone)
    {
        var stone = GetStoneId(hero_id);
        Items.RemoveItemData(stone, reduceStone);
        Store.UpdatePropertySet(new JsonTree { [PathOf(hero_id, "star")] = star,
            [PathOf(hero_id, "soul_stone")] = Items.GetItemCount(stone) });
        if (GetMaxHeroStar() == star && maxStarHeros.Count == 1)
            Object.GetZubActivityController().UpdateSevenDayTaskProgress(SevenDayStarTaskId, star, false);
    }

    public void SetHeroQualityData(string hero_id, int quality) =>
        Store.UpdatePropertySet(new JsonTree { [PathOf(hero_id, "quality")] = quality });

    /// <param name="break_flag">Whether the hero has reached the next quality, and so has only one star again.</param>
    public void SetHeroBrechData(string hero_id, int brech, bool break_flag)
    {
        var changes = new JsonTree { [PathOf(hero_id, "brech")] = brech };
        if (break_flag)
            changes[PathOf(hero_id, "star")] = 1;
        Store.UpdatePropertySet(changes);
    }

    public int MaxQualityOf(JsonTree hero) => GetHeroGradeMaxQuality().GetInt($"{GradeOf(hero)}");

    private static JsonTree StarRow(int grade, int quality, int star) =>
        ConfigManager.GetConfig("hero_star", $"{grade}.{quality}.{star}") ?? JsonTree.Empty;

    private static int GradeOf(JsonTree hero) =>
        hero.GetInt("grade") is not 0 and var grade ? grade : RowOf(hero).GetInt("grade");
}
