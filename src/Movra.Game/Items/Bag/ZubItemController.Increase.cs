namespace Movra.Game;

// Items that give the whole city a buff for a while. Some of them take the place of others.
public partial class ZubItemController
{
    private const string ArmyBuffs = "increase2";

    /// <summary>Uses a city buff; asks first when it would end another one.</summary>
    /// <param name="onlyCheckName">Only other sizes of the same buff are in its way, not others of its kind.</param>
    public void UseIncreaseItem(string itemId, JsonTree? itemData, bool onlyCheckName) =>
        City.MainCityIncreaseView(reply =>
        {
            var running = GetSameTypeBuff(itemId, reply.GetSubJsonTree("buff_info"), onlyCheckName);
            ConfirmShield(itemId, () => UseIncreaseItem(running, itemId));
        });

    /// <param name="tempId">The buff that ends; empty for none.</param>
    public void UseIncreaseItem(string tempId, string itemId)
    {
        if (tempId.Length == 0)
            Use();
        else
            UIMgr.instance.ShowOKCancelMessageBox(Text("increase_limit_2", NameOf(itemId), NameOf(tempId)), Use, null);

        void Use() => City.UseMainCityBuff(itemId, static reply =>
        {
            TellUsed(reply);
            UIMgr.instance.OnEvent("CastleBuildingIncreaseUI", "UpdateUI");
        });
    }

    /// <summary>The running buff that a new one would end; empty for none.</summary>
    /// <param name="buffInfo">The running buffs by their items.</param>
    public string GetSameTypeBuff(string item_Id, JsonTree? buffInfo, bool onlyCheckName)
    {
        if (buffInfo is null)
            return "";
        var rules = Object.GetItemController();
        if (rules.GetKeldaIncreaseData(item_Id) is not { } row)
        {
            GlobalManager.LogException(new KeyNotFoundException("item not fount:" + item_Id));
            return "";
        }
        var keys = buffInfo.GetKeys();
        var sameKind = !onlyCheckName && row.GetString("type_key") == ArmyBuffs ? GetSameType(keys, ArmyBuffs) : "";
        return sameKind.Length > 0 ? sameKind : GetSameName(keys, row.GetString("item"));
    }

    /// <summary>The first of some buffs that is of a kind, or an empty text.</summary>
    public string GetSameType(IEnumerable<string> keys, string type) =>
        keys.FirstOrDefault(key => Object.GetItemController().GetKeldaIncreaseType(key) == type, "");

    /// <summary>The first of some buffs that is an item's in any size, or an empty text.</summary>
    public static string GetSameName(IEnumerable<string> keys, string itemId) =>
        keys.FirstOrDefault(key => Stem(key).SequenceEqual(Stem(itemId)), "");

    /// <summary>A shield sets prisoners free, so whoever has some is asked.</summary>
    internal void ConfirmShield(string itemId, StdCallbackFunc use)
    {
        if (Store.GetInt("jail_num") >= 1 && IsOfType(GetItemCfg(itemId), (int)enItemType.KINGDOM_BUFF_SHIELD))
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("Maincity_1_5"), use, null);
        else
            use();
    }

    private static ReadOnlySpan<char> Stem(string id) => id.IndexOf('_') is >= 0 and var end ? id.AsSpan(0, end) : id;

    private static string NameOf(string itemId) => Localization.Get(EquipController.GetZubConfigItemName(itemId));
}
