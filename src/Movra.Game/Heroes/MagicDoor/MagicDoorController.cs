namespace Movra.Game;

/// <summary>
/// The magic door raises heroes to the lowest level of the player's five strongest heroes while they are in one of its
/// lanes. A hero's record then holds the raised level as "lv" and the real one as "old_lv". A lane has a cooldown after
/// its hero has left.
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

    /// <summary>Returns the price of a lane in the currency "D" or "RUNE".</summary>
    public int GetUnlockLanNeedNums(int lanId, string itemId) =>
        ConfigManager.GetConfig("vacancy", lanId)?.GetInt("item." + itemId) ?? 0;

    public int GetUnlockLanCount() => Store.GetInt(CountPath);

    public void SetUnlockLanCount(int value) => Store.SetInt(CountPath, value);

    /// <summary>Returns the five strongest heroes as a tree whose keys are their ids.</summary>
    public JsonTree? GetStrongeHero() => Store.GetSubJsonTree(StrongestPath);

    public void SetStrongeHero(JsonTree? heroes) => Store.SetSubJsonTree(StrongestPath, heroes);

    /// <summary>Returns the store's own tree of lanes by number; changing it changes the store.</summary>
    public JsonTree GetLanInfoList()
    {
        if (Store.GetSubJsonTree(LanesPath) is not { } lanes)
            Store.SetSubJsonTree(LanesPath, lanes = new JsonTree(), false);
        return lanes;
    }

    public int GetHeroInLanNums() =>
        GetLanInfoList().Values.OfType<JsonTree>().Count(static lane => lane.GetString("id").Length > 0);

    /// <summary>Returns the number of the hero's lane, or 0 if the hero is in none.</summary>
    public int CheckHeroIsInLan(string heroId)
    {
        foreach (var (number, value) in GetLanInfoList())
            if (heroId.Length > 0 && value is JsonTree lane && lane.GetString("id") == heroId)
                return int.Parse(number, CultureInfo.InvariantCulture);
        return 0;
    }

    public bool CheckHeroIsStronge(string heroId) => GetStrongeHero()?.ContainsKey(heroId) == true;

    /// <summary>
    /// Returns a copy of a lane's entry, extended by the lane's number "LAN_ID" and its state "type".
    /// </summary>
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

    /// <summary>
    /// Saves a "hero_slot_view" from the server, and gives the heroes in the lanes their raised levels.
    /// </summary>
    public void UpdateHeroData(JsonTree? data)
    {
        if (data is null)
            return;
        Store.UpdatePropertySet(data);
        foreach (var lane in GetLanInfoList().Values.OfType<JsonTree>())
            Heroes.GetHeroServerDataByID(lane.GetString("id"))?.SetInt("lv", lane.GetInt("lv"));
    }
}
