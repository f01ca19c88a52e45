namespace Movra.Game;

/// <summary>The lord's equipment.</summary>
public class EquipController : XActorBehaviour
{
    /// <summary>What an item costs; null when it isn't for sale.</summary>
    public static JsonTree? GetItemSellPrice(string itemId) => ConfigManager.GetConfig("item_sell", itemId);

    /// <summary>The key of an item's name.</summary>
    public static string GetZubConfigItemName(string id) => ConfigManager.GetConfig("item", id)?.GetString("name") ?? "";

    /// <param name="with_color">In the colour of the quality.</param>
    /// <param name="with_zkh">In square brackets.</param>
    public static string GetEquipQualityName(int quality, bool with_color, bool with_zkh)
    {
        var name = Localization.Get("lordeq_quality_" + quality);
        if (with_zkh)
            name = $"[{name}]";
        return with_color ? $"{XColorTable.ItemQualityToBBCode(quality)}{name}[-]" : name;
    }

    /// <summary>Whether the forge is at work.</summary>
    /// <param name="equipment">What it makes, for the player.</param>
    public bool GetBuildForgingData(out string equipment, out int endTime)
    {
        var forge = Object.GetZubCityController()!.GetBuildById("B22");
        endTime = forge?.GetInt("eq_f_t") ?? 0;
        equipment = endTime == 0
            ? ""
            : NameWithLevel(Object.GetPropController()!.GetString($"lord.equip_bag.{forge!.GetString("eq_f_idu")}.id"));
        return endTime > TimeMgr.instance.GetTimeStamp();
    }

    /// <summary>Offers items that speed up the forge.</summary>
    public void SpeedBtnOnClick(UIEventCallback? cb, bool showMessage)
    {
        const int forging = (int)enItemType.FORGE_SPEED;
        const string place = "forging";
        if (GetBuildForgingData(out _, out var end))
            UIUseSpeedItem.Show(forging, end, 0, place, choice => Object.GetZubItemController()!.UseSpeedItems(
                choice.GetString("itemId"), choice.GetInt("use_num"), 2, place, "", cb, forging), false, true);
    }

    /// <summary>The forge's own name stands for a piece that isn't known.</summary>
    private static string NameWithLevel(string itemId)
    {
        if (ConfigManager.GetConfig("item", itemId) is not { } item || itemId == "")
            return Localization.Get("build_name_B22");
        var quality = item.GetInt("quality");
        return $"{XColorTable.ItemQualityToBBCode(quality)}{Localization.Get(item.GetString("name"))}"
            + $"{GetEquipQualityName(quality, true, true)}[-] "
            + $"[FFE5C4]Lv.{item.GetInt("effect.need_lordlv")}[-]";
    }
}
