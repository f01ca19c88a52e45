namespace Movra.Game;

/// <summary>
/// Manages the magic door. Its slots are called "lan" in names. While a hero is in a slot, the hero's level is raised
/// to the lowest level among the player's five strongest heroes. The hero's data then holds the raised level as "lv"
/// and the real level as "old_lv". When a hero leaves, the slot has a cooldown.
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
    private const string SlotsPath = "hero_slot_view.hero_slot_list";

    public int maxLanCount => ConfigManager.GetConfig("vacancy")?.Count ?? 0;

    private PropController Store => Object.GetPropController();

    private HeroController Heroes => Object.GetHeroController();

    /// <summary>Returns the price of a slot in the currency "D" or "RUNE".</summary>
    public int GetUnlockLanNeedNums(int lanId, string itemId) =>
        ConfigManager.GetConfig("vacancy", lanId)?.GetInt("item." + itemId) ?? 0;

    public int GetUnlockLanCount() => Store.GetInt(CountPath);

    public void SetUnlockLanCount(int value) => Store.SetInt(CountPath, value);

    /// <summary>Returns the five strongest heroes as a tree whose keys are the heroes' ids.</summary>
    public JsonTree? GetStrongeHero() => Store.GetSubJsonTree(StrongestPath);

    public void SetStrongeHero(JsonTree? heroes) => Store.SetSubJsonTree(StrongestPath, heroes);

    /// <summary>
    /// Returns the slots by number. Changing the returned tree changes the stored data, but fires no change event.
    /// </summary>
    public JsonTree GetLanInfoList()
    {
        if (Store.GetSubJsonTree(SlotsPath) is not { } slots)
            Store.SetSubJsonTree(SlotsPath, slots = new JsonTree(), false);
        return slots;
    }

    public int GetHeroInLanNums() =>
        GetLanInfoList().Values.OfType<JsonTree>().Count(static slot => slot.GetString("id").Length > 0);

    /// <summary>Returns the number of the slot that the hero is in, or 0 if the hero is in none.</summary>
    public int CheckHeroIsInLan(string heroId)
    {
        foreach (var (number, value) in GetLanInfoList())
            if (heroId.Length > 0 && value is JsonTree slot && slot.GetString("id") == heroId)
                return int.Parse(number, CultureInfo.InvariantCulture);
        return 0;
    }

    public bool CheckHeroIsStronge(string heroId) => GetStrongeHero()?.ContainsKey(heroId) == true;

    /// <summary>
    /// Returns a copy of a slot's data. Adds the slot's number as "LAN_ID", and as "type" its state, one of the
    /// S_LAN_TYPE constants.
    /// </summary>
    public JsonTree GetLanInfoById(string id)
    {
        var slot = JsonTree.Create(LAN_ID, id);
        slot.Merge(GetLanInfoList().GetSubJsonTree(id) ?? JsonTree.Empty);
        var positionAfterUnlocked = int.Parse(id, CultureInfo.InvariantCulture) - GetUnlockLanCount();
        slot["type"] = TimeMgr.instance.GetTimeStamp() < slot.GetInt("time") ? S_LAN_TYPE_COUNTDOWN
            : positionAfterUnlocked > 1 ? S_LAN_TYPE_LOCK
            : positionAfterUnlocked == 1 ? S_LAN_TYPE_UNLOCK
            : slot.GetString("id").Length == 0 ? S_LAN_TYPE_NO_HERO
            : S_LAN_TYPE_HAVE_HERO;
        return slot;
    }

    /// <summary>Saves the "hero_slot_view" in a reply, and gives the heroes in the slots their raised levels.</summary>
    public void UpdateHeroData(JsonTree? data)
    {
        if (data is null)
            return;
        Store.UpdatePropertySet(data);
        foreach (var slot in GetLanInfoList().Values.OfType<JsonTree>())
            Heroes.GetHeroServerDataByID(slot.GetString("id"))?.SetInt("lv", slot.GetInt("lv"));
    }
}
