namespace Movra.Game;

/// <summary>
/// The magic door: a hero who stands in one of its lanes has the level of the player's strongest. His record holds that
/// level as "lv" and his own as "old_lv". A lane that he leaves has to cool down.
/// </summary>
public partial class MagicDoorController : XActorBehaviour
{
    public const string S_LAN_TYPE_LOCK = nameof(S_LAN_TYPE_LOCK);
    public const string S_LAN_TYPE_UNLOCK = nameof(S_LAN_TYPE_UNLOCK);
    public const string S_LAN_TYPE_NO_HERO = nameof(S_LAN_TYPE_NO_HERO);
    public const string S_LAN_TYPE_HAVE_HERO = nameof(S_LAN_TYPE_HAVE_HERO);
    public const string S_LAN_TYPE_COUNTDOWN = nameof(S_LAN_TYPE_COUNTDOWN);
    public const string LAN_ID = nameof(LAN_ID);

    private const string CountPath = "hero_slot_view.hero_slot_num";
    private const string StrongestPath = "hero_slot_view.hero_strong_list";
    private const string LanesPath = "hero_slot_view.hero_slot_list";

    public int maxLanCount => ConfigManager.GetConfig("vacancy")?.Count ?? 0;

    private PropController Store => Object.GetPropController();

    private HeroController Heroes => Object.GetHeroController();

    /// <summary>What a lane costs in "D" or in "RUNE".</summary>
    public int GetUnlockLanNeedNums(int lanId, string itemId) =>
        ConfigManager.GetConfig("vacancy", lanId)?.GetInt("item." + itemId) ?? 0;

    public int GetUnlockLanCount() => Store.GetInt(CountPath);

    public void SetUnlockLanCount(int value) => Store.SetInt(CountPath, value);

    /// <summary>The strongest heroes, as keys.</summary>
    public JsonTree? GetStrongeHero() => Store.GetSubJsonTree(StrongestPath);

    public void SetStrongeHero(JsonTree? heroes) => Store.SetSubJsonTree(StrongestPath, heroes);

    /// <summary>The lanes by number, as the store holds them.</summary>
    public JsonTree GetLanInfoList()
    {
        if (Store.GetSubJsonTree(LanesPath) is not { } lanes)
            Store.SetSubJsonTree(LanesPath, lanes = new JsonTree(), false);
        return lanes;
    }

    public int GetHeroInLanNums() =>
        GetLanInfoList().Values.OfType<JsonTree>().Count(static lane => lane.GetString("id").Length > 0);

    /// <summary>The number of a hero's lane; 0 when he is in none.</summary>
    public int CheckHeroIsInLan(string heroId)
    {
        foreach (var (number, value) in GetLanInfoList())
            if (heroId.Length > 0 && value is JsonTree lane && lane.GetString("id") == heroId)
                return int.Parse(number, CultureInfo.InvariantCulture);
        return 0;
    }

    public bool CheckHeroIsStronge(string heroId) => GetStrongeHero()?.ContainsKey(heroId) == true;

    /// <summary>A lane's entry with its "LAN_ID" and its "type".</summary>
    public JsonTree GetLanInfoById(string id)
    {
        var lane = JsonTree.Create(LAN_ID, id);
        lane.Merge(GetLanInfoList().GetSubJsonTree(id) ?? JsonTree.Empty);
        var beyond = int.Parse(id, CultureInfo.InvariantCulture) - GetUnlockLanCount();
        lane["type"] = TimeMgr.instance.GetTimeStamp() < lane.GetInt("time") ? S_LAN_TYPE_COUNTDOWN
            : beyond > 1 ? S_LAN_TYPE_LOCK
            : beyond == 1 ? S_LAN_TYPE_UNLOCK
            : lane.GetString("id").Length == 0 ? S_LAN_TYPE_NO_HERO
            : S_LAN_TYPE_HAVE_HERO;
        return lane;
    }

    /// <summary>Takes over a "hero_slot_view" and gives the heroes in the lanes their levels.</summary>
    public void UpdateHeroData(JsonTree? data)
    {
        if (data is null)
            return;
        Store.UpdatePropertySet(data);
        foreach (var lane in GetLanInfoList().Values.OfType<JsonTree>())
            Heroes.GetHeroServerDataByID(lane.GetString("id"))?.SetInt("lv", lane.GetInt("lv"));
    }
}
