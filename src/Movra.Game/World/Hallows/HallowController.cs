namespace Movra.Game;

/// <summary>
/// The player's hallows, which are relics. The worn hallow adds buffs and, once per cooldown, gives the effect of an
/// item for free.
/// </summary>
public class HallowController : XActorBehaviour
{
    public const string Hallow_ID = "hallow_id", Equip_Hallows = "HallowsAction.equipHallows",
        Hallows_List = "HallowsAction.hallowsList";
    public const string ID_HALLOWS_1 = "HALLOWS_1";

    /// <summary>The id of the item whose effect the worn hallow gives for free now; empty if there is none.</summary>
    public string FreeItemId => GetHallowSpecialEffectItemId(CheckCanUseHallowFreeSpectialEffect()) ?? "";

    /// <summary>The time at which the player can change his worn hallow again.</summary>
    public int hallow_replace_cd_time => getHallowData().GetInt("c_t");

    /// <summary>Returns the id of the item that has the same effect as a hallow's special effect.</summary>
    public static string? GetHallowSpecialEffectItemId(string? hallow_id) =>
        string.IsNullOrEmpty(hallow_id) ? null : ConfigManager.GetConfig("hallows", hallow_id)?.GetString("item");

    /// <summary>Returns the effects of a hallow by level, or an empty tree.</summary>
    public static JsonTree getHallowEffectConfig(string hallow_id) =>
        ConfigManager.GetConfig("hallows_effect", hallow_id) ?? JsonTree.Empty;

    public static List<string> getHallowIdsList() =>
        [.. ConfigManager.GetConfig("hallows_effect").Rows().Select(row => row.Id)
            .OrderBy(id => int.Parse(id.Split('_')[1], CultureInfo.InvariantCulture))];

    /// <summary>Returns the buffs in an entry of a hallow's effects.</summary>
    public static IEnumerable<(string Key, float Value)> BuffsOf(JsonTree entry) =>
        entry.GetSubJsonTree("effect", JsonTree.Empty).Keys
            .Select(name => ($"{entry.GetInt("target_f")}_{name}", entry.GetFloat("effect." + name)));

    /// <summary>Requests all hallows of the kingdom and their holders.</summary>
    public static void requestHallowRank(UIEventCallback callback) =>
        GlobalManager.requestMgr.Request(Hallows_List, [], (_, _, _, reply) => callback(reply));

    public JsonTree getHallowData() => Object.GetPropController().GetSubJsonTree("lord.hallows") ?? JsonTree.Empty;

    public JsonTree getHallowDataList() => getHallowData().GetSubJsonTree("list", JsonTree.Empty);

    /// <summary>
    /// Returns the player's record of a hallow and writes the hallow's id into it. If the player doesn't have the
    /// hallow, the record is new and isn't stored.
    /// </summary>
    public JsonTree getHallowDataById(string id)
    {
        var hallow = getHallowDataList().GetSubJsonTree(id) ?? [];
        hallow[Hallow_ID] = id;
        return hallow;
    }

    public JsonTree getHallowDataByIdu(string uniqueId) =>
        FindLast(hallow => hallow.GetString("idu") == uniqueId) ?? [];

    /// <summary>The hallow that the lord wears, or null.</summary>
    public JsonTree? getCurHallow() => FindLast(static hallow => hallow.GetInt("on") == 1);

    /// <summary>Returns the id of the worn hallow if its special effect can be used now; otherwise null.</summary>
    public string? CheckCanUseHallowFreeSpectialEffect() =>
        getCurHallow() is { } worn && worn.GetInt("u_t") <= TimeMgr.instance.GetTimeStamp()
            ? worn.GetString(Hallow_ID)
            : null;

    /// <summary>Returns the id of the worn hallow if it can teleport the castle for free now; otherwise null.</summary>
    public string? CheckCanUseFreeTransfer() =>
        CheckCanUseHallowFreeSpectialEffect() == ID_HALLOWS_1 ? ID_HALLOWS_1 : null;

    /// <summary>Sets the time at which a hallow's special effect can be used again.</summary>
    public void SetHallowNextUseTime(string id, int useTime) => getHallowDataById(id).SetInt("u_t", useTime);

    /// <summary>
    /// Called when the player gains a hallow. If he wears none, the server puts the new hallow on, so its buffs are
    /// added here.
    /// </summary>
    public void addHallowData(string id)
    {
        if (Object.GetPropController().GetSubJsonTree("lord.hallows") is null || getCurHallow() is not null
            || getHallowDataList().ContainsKey(id))
            return;
        ChangeBuffs(id, 1);
        Object.GetMainActorController().ViewLordInfo(null);
    }

    /// <summary>Called when the player loses a hallow. Removes the hallow's buffs if he wore it.</summary>
    public void removeHallowData(string id)
    {
        if (!getHallowDataList().ContainsKey(id))
            return;
        if (getCurHallow()?.GetString(Hallow_ID) == id)
            ChangeBuffs(id, -1);
        Object.GetMainActorController().ViewLordInfo(null);
    }

    /// <summary>Makes the lord wear another hallow.</summary>
    public void replaceHallow(string id) =>
        GlobalManager.requestMgr.Request(Equip_Hallows, JsonTree.Create("id", id), (_, _, _, reply) =>
        {
            var hallows = JsonTree.Create("c_t", reply.GetInt("c_t"), "list", reply.GetSubJsonTree("list"));
            Object.GetPropController().UpdatePropertySet(new JsonTree { ["lord.hallows"] = hallows });
            Object.GetEventController().FireEvent(CommonEventName.Update_Hallow_View, null);
        });

    private JsonTree? FindLast(Func<JsonTree, bool> matches) =>
        getHallowDataList().Rows().LastOrDefault(entry => matches(entry.Row)).Id is { } id
        ? getHallowDataById(id) : null;

    private void ChangeBuffs(string id, int sign)
    {
        var buffs = Object.GetZubBuffController();
        foreach (var (key, value) in getHallowEffectConfig(id).Rows().SelectMany(entry => BuffsOf(entry.Row)))
        {
            if (ConfigManager.GetConfig("kelda_buff_type", key) is not { } type)
                continue;
            if (type.GetInt("percentage") == 1)
                buffs.SetBuffValue(key, buffs.GetBuffValue(key) + sign * value);
            else
                buffs.SetBuffValue(key, buffs.GetBuffValue2(key) + sign * (int)value);
        }
    }
}
