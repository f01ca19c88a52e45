using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>Shows a pack on offer, with its picture and content.</summary>
public class XPackPage : XUIBehaviour
{
    private const string FestivalPicture = "texture/activity/themeActivities/image_tongyongzhutiguanggao";

    public static Texture? LoadBackground(string name) =>
        ResourceManager.LoadTexture($"texture/storedvalue_bg/storedvalue_{(name == "wonder" ? "zhanzheng" : name)}_bg");

    /// <summary>
    /// Returns the hero to whom the first soul stone in a list of items belongs; null if there is none.
    /// </summary>
    public static JsonTree? FindHeroByStone(IEnumerable<string> itemIds) =>
        itemIds.FirstOrDefault(static id =>
            Row("item", id).GetInt("type") == (int)ZUBITEM_TYPE.SOULSTONE) is { } stone
            ? HeroController.GetHeroCfgByStoneId(stone)
            : null;

    /// <summary>Returns the offers from a reply. Leaves out packs that the client doesn't know.</summary>
    internal static List<JsonTree> GetKnownOffers(JsonTree reply) =>
        reply.GetSubJsonTreeList("activity").FindAll(static offer =>
        {
            var isKnown = Table(Pack.TableName).ContainsKey(offer.GetString("id"));
            if (!isKnown)
                Log.Warning("warning no activityId in Cfg " + offer.GetString("id"));
            return isKnown;
        });

    internal static void ShowPicture(Picture picture, Pack pack, string theme)
    {
        // Shows a general picture while the current festival isn't known. Around midnight, the festival's pack can
        // arrive before the festival's data.
        if (pack.Type == "festival" && theme.Length == 0)
            picture.Texture = ResourceManager.LoadTexture(FestivalPicture);
        else if (pack.Type == "festival")
            GlobalManager.instance.LoadBundleTexture(picture, "gift_bg_" + theme, FestivalPicture);
        else if (pack.Row.GetString("background_key") is { Length: > 0 } key)
        {
            if (LoadBackground(key) is { } texture)
                picture.Texture = texture;
            else
                Log.Error($"texture/storedvalue_bg/storedvalue_{key}_bg is null");
        }
    }

    /// <param name="offer">Contains the pack's "id" and, as "last_time", the number of seconds left.</param>
    /// <param name="theme">The id of the current festival; "" if there is none.</param>
    public void Show(JsonTree offer, string theme, StdCallbackFunc onExpired)
    {
        var pack = new Pack(offer.GetString("id"));
        var secondsLeft = offer.GetInt("last_time");
        ShowPicture(xWidget<Picture>("TextureTypeBg"), pack, theme);
        ShowHero(Object, pack);
        Object.SetText("title", Localization.Format(pack.Type != "festival" ? pack.Row.GetString("name")
            : LocalizationMgr.Exists("festival_" + theme) ? "festival_" + theme : "word_THEME_ACTIVITY_PACK"));
        Object.SetText("FlagDesc", $"{Localization.Format("item_name_D")} +{NumberFormat.Grouped(pack.Diamonds)}");
        Object.SetText("VipScore", "+" + pack.VipPoints);
        Object.SetText("Desc", Localization.Format(pack.Row.GetString("desc_key1")));
        Object.SetText("desc_key2", Localization.Format(pack.Row.GetString("desc_key2")));
        Object.SetText("desc_key3", Localization.Format(pack.Row.GetString("desc_key3")));
        Object.SetActive("BuyIcon", pack.Row.GetInt("limit") == 1);
        Object.SetActive("burst", pack.ValuePercent > 100);
        Object.SetText("discount", $"{(int)pack.ValuePercent:N0}%");
        var isTimed = secondsLeft >= 1 && pack.Type != "back";
        Object.SetActive("TimeIcon", isTimed);
        if (isTimed)
            Object.CountDown("TimeIcon", secondsLeft, onExpired);

        var dailySuffix = pack.Type == "month" ? Localization.Format("Maincity_1_57") : "";
        Pack.ShowLines(xWidget<XList>("list"),
        [
            pack.BonusDiamonds >= 1 ? pack.BonusLine : new("D", pack.Diamonds),
            .. pack.Items.Select(item => new Pack.Line(item.Id, item.Count, ItemName(item.Id) + dailySuffix)),
            pack.PointsLine,
        ]);
        pack.ShowPrices(xSubObject("BuyBtn"));
        Object.OnTap("BuyBtn", () => GlobalManager.main_actor!.Need<ZubShopController>().BuyPack(pack.Id));
        Object.OnTap("viewBtn", () => UIShowStoredValueItems.Show(pack.Id, pack.Row, secondsLeft));
    }

    /// <summary>Shows the hero whose soul stones the pack contains. Hides the model for other packs.</summary>
    internal static void ShowHero(SceneObject page, Pack pack)
    {
        var hasHero = pack.Type is "hero" or "hero_festival" or "hero_special1" or "hero_special2" or "quick";
        var hero = hasHero ? FindHeroByStone(Pack.GetItemOrder(pack.Row)) : null;
        page.SetActive("XModel", hero is not null);
        if (hero is not null)
            page.GetWidget<XModelPreviewer>("XModel").PreviewModel(hero.GetString("res_path"),
                hero.GetFloat("scale", 1) * PackScreen.ModelScale, PackScreen.ModelRotation, "");
    }
}
