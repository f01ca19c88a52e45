namespace Movra.Game;

// City buffs: uses items that give the whole city a temporary buff. Some buffs replace others.
public partial class ZubItemController
{
    private const string ArmyBuffs = "increase2";

    /// <summary>Uses an item that grants a city buff. Asks first if the new buff would replace a running one.</summary>
    /// <param name="onlyCheckName">If true, the new buff only replaces the same buff with another duration. If false,
    /// an army buff also replaces any other army buff.</param>
    public void UseIncreaseItem(string itemId, JsonTree? itemData, bool onlyCheckName) =>
        City.MainCityIncreaseView(reply =>
        {
            var running = GetSameTypeBuff(itemId, reply.GetSubJsonTree("buff_info"), onlyCheckName);
            ConfirmShield(itemId, () => UseIncreaseItem(running, itemId));
        });

    /// <param name="replacedItemId">The item whose running buff is replaced; empty for none.</param>
    public void UseIncreaseItem(string replacedItemId, string itemId)
    {
        if (replacedItemId.Length == 0)
            Use();
        else
            UIMgr.instance.ShowOKCancelMessageBox(
                FormatText("increase_limit_2", GetItemName(itemId), GetItemName(replacedItemId)),
                Use, null);

        void Use() => City.UseMainCityBuff(itemId, static reply =>
        {
            ShowUsedMessage(reply);
            UIMgr.instance.OnEvent("CastleBuildingIncreaseUI", "UpdateUI");
        });
    }

    /// <summary>Returns the item whose running buff would be replaced by a new buff, or an empty string.</summary>
    /// <param name="buffInfo">The running buffs, by the items that granted them.</param>
    public string GetSameTypeBuff(string item_Id, JsonTree? buffInfo, bool onlyCheckName)
    {
        if (buffInfo is null)
            return "";
        var itemController = Object.GetItemController();
        if (itemController.GetKeldaIncreaseData(item_Id) is not { } row)
        {
            GlobalManager.LogException(new KeyNotFoundException("item not fount:" + item_Id));
            return "";
        }
        var keys = buffInfo.GetKeys();
        var sameKind = !onlyCheckName && row.GetString("type_key") == ArmyBuffs ? GetSameType(keys, ArmyBuffs) : "";
        return sameKind.Length > 0 ? sameKind : GetSameName(keys, row.GetString("item"));
    }

    /// <summary>Returns the first item whose city buff belongs to the given category, or an empty string.</summary>
    public string GetSameType(IEnumerable<string> keys, string type) =>
        keys.FirstOrDefault(key => Object.GetItemController().GetKeldaIncreaseType(key) == type, "");

    /// <summary>
    /// Returns the first item that grants the same buff as the given item, with any duration, or an empty string.
    /// </summary>
    public static string GetSameName(IEnumerable<string> keys, string itemId) =>
        keys.FirstOrDefault(key => GetIdWithoutDuration(key).SequenceEqual(GetIdWithoutDuration(itemId)), "");

    /// <summary>
    /// Uses an item by calling <paramref name="use"/>. Asks first if the item is a shield and the player has prisoners,
    /// because a shield frees them.
    /// </summary>
    internal void ConfirmShield(string itemId, StdCallbackFunc use)
    {
        if (Store.GetInt("jail_num") >= 1 && IsOfType(GetItemCfg(itemId), (int)enItemType.KINGDOM_BUFF_SHIELD))
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("Maincity_1_5"), use, null);
        else
            use();
    }

    private static ReadOnlySpan<char> GetIdWithoutDuration(string id) =>
        id.IndexOf('_') is >= 0 and var separator ? id.AsSpan(0, separator) : id;

    private static string GetItemName(string itemId) => Localization.Get(EquipController.GetZubConfigItemName(itemId));
}
