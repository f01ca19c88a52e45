namespace Movra.Game;

/// <summary>
/// The player's hallows. He wears one of them, which adds to his buffs and gives an item for nothing now and then.
/// </summary>
public class HallowController : XActorBehaviour
{
    public const string Hallow_ID = "hallow_id", Equip_Hallows = "HallowsAction.equipHallows",
        Hallows_List = "HallowsAction.hallowsList";
    public const string ID_HALLOWS_1 = "HALLOWS_1";

    /// <summary>The item that the worn hallow gives for nothing now; empty for none.</summary>
    public string FreeItem => GetHallowSpecialEffectItemId(CheckCanUseHallowFreeSpectialEffect()) ?? "";

    /// <summary>Until when the worn one can't be exchanged.</summary>
    public int hallow_replace_cd_time => getHallowData().GetInt("c_t");

    /// <summary>The item that does what a hallow's special effect does.</summary>
    public static string? GetHallowSpecialEffectItemId(string? hallow_id) =>
        string.IsNullOrEmpty(hallow_id) ? null : ConfigManager.GetConfig("hallows", hallow_id)?.GetString("item");

    /// <summary>The effects of a hallow by its level; empty when it has none.</summary>
    public static JsonTree getHallowEffectConfig(string hallow_id) =>
        ConfigManager.GetConfig("hallows_effect", hallow_id) ?? JsonTree.Empty;

    public static List<string> getHallowIdsList() =>
        [.. ConfigManager.GetConfig("hallows_effect").Rows().Select(row => row.Id)
            .OrderBy(id => int.Parse(id.Split('_')[1], CultureInfo.InvariantCulture))];

    /// <summary>The buffs of an entry of a hallow's effects.</summary>
    public static IEnumerable<(string Key, float Value)> BuffsOf(JsonTree entry) =>
        entry.GetSubJsonTree("effect", JsonTree.Empty).Keys
            .Select(name => ($"{entry.GetInt("target_f")}_{name}", entry.GetFloat("effect." + name)));

    public static void requestHallowRank(UIEventCallback callback) =>
        GlobalManager.requestMgr.Request(Hallows_List, [], (_, _, _, reply) => callback(reply));

    public JsonTree getHallowData() => Object.GetPropController().GetSubJsonTree("lord.hallows") ?? JsonTree.Empty;

    public JsonTree getHallowDataList() => getHallowData().GetSubJsonTree("list", JsonTree.Empty);

    /// <summary>Its record, which carries its id; for one that isn't held, a loose one.</summary>
    public JsonTree getHallowDataById(string id)
    {
        var hallow = getHallowDataList().GetSubJsonTree(id) ?? [];
        hallow[Hallow_ID] = id;
        return hallow;
    }

    public JsonTree getHallowDataByIdu(string idu) => Last(hallow => hallow.GetString("idu") == idu) ?? [];

    /// <summary>The hallow that the lord wears, or null.</summary>
    public JsonTree? getCurHallow() => Last(static hallow => hallow.GetInt("on") == 1);

    /// <summary>The worn hallow, if its special effect is free now.</summary>
    public string? CheckCanUseHallowFreeSpectialEffect() =>
        getCurHallow() is { } worn && worn.GetInt("u_t") <= TimeMgr.instance.GetTimeStamp()
            ? worn.GetString(Hallow_ID)
            : null;

    public string? CheckCanUseFreeTransfer() =>
        CheckCanUseHallowFreeSpectialEffect() == ID_HALLOWS_1 ? ID_HALLOWS_1 : null;

    /// <summary>Sets when the special effect of a hallow is free again.</summary>
    public void SetHallowNextUseTime(string id, int useTime) => getHallowDataById(id).SetInt("u_t", useTime);

    /// <summary>A hallow that is gained while none is worn is worn at once.</summary>
    public void addHallowData(string id)
    {
        if (Object.GetPropController().GetSubJsonTree("lord.hallows") is null || getCurHallow() is not null
            || getHallowDataList().ContainsKey(id))
            return;
        ChangeBuffs(id, 1);
        Object.GetMainActorController().ViewLordInfo(null);
    }

    public void removeHallowData(string id)
    {
        if (!getHallowDataList().ContainsKey(id))
            return;
        if (getCurHallow()?.GetString(Hallow_ID) == id)
            ChangeBuffs(id, -1);
        Object.GetMainActorController().ViewLordInfo(null);
    }

    public void replaceHallow(string id) =>
        GlobalManager.requestMgr.Request(Equip_Hallows, JsonTree.Create("id", id), (_, _, _, reply) =>
        {
            var hallows = JsonTree.Create("c_t", reply.GetInt("c_t"), "list", reply.GetSubJsonTree("list"));
            Object.GetPropController().UpdatePropertySet(new JsonTree { ["lord.hallows"] = hallows });
            Object.GetEventController().FireEvent(CommonEventName.Update_Hallow_View, null);
        });

    private JsonTree? Last(Func<JsonTree, bool> fits) =>
        getHallowDataList().Rows().LastOrDefault(entry => fits(entry.Row)).Id is { } id ? getHallowDataById(id) : null;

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
