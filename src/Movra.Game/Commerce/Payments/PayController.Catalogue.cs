using static Movra.Game.ConfigManager;

namespace Movra.Game;

// Reads the table "recharge", which lists the packs for payment channels. "tag2" is the kind of pack, and "mcard" marks
// month cards.
public partial class PayController
{
    private const int FundKind = 1, LimitedHeroKind = 2, GiftPackageKind = 3;

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    private static IEnumerable<(string Key, JsonTree Row)> ShopPacks =>
        Table("recharge").SubTrees()
            .Where(static sku => sku.Row.GetString("recharge_shop_id") == UserPlatformMgr.curRechargeShopID);

    /// <summary>Converts a price in US dollars to the player's currency, and returns it as text.</summary>
    public static string GetCurrencyLabel(float price)
    {
        var lord = GlobalManager.main_actor!.GetMainActorController();
        var amount = (price * lord.usd_exchange_inverse).ToString("F2", CultureInfo.InvariantCulture);
        return Localization.Format("fbcurrency_" + lord.currency, amount);
    }

    public static JsonTree? GetSkuCfgByTag(string tag) =>
        ShopPacks.FirstOrDefault(sku => sku.Row.GetString("tag") == tag).Row;

    public static JsonTree? GetSkuCfgByGiftPriceType(string priceType) =>
        ShopPacks.FirstOrDefault(sku => sku.Row.GetString("gift_package_price_type") == priceType).Row;

    /// <summary>
    /// Returns the packs that can still be bought, sorted by "order" (highest first) and then by price (lowest first).
    /// </summary>
    public static List<JsonTree> GetAllSkuList() => [.. ShopPacks.Where(static sku => IsOnSale(sku.Key, sku.Row))
        .Select(static sku => sku.Row).OrderBy(static row => row.GetInt("price") - row.GetInt("order") * 1_000_000L)];

    public static List<JsonTree> GetActiveSkuList() =>
        GetAllSkuList()
            .FindAll(static row => row.GetInt("tag2") is not (FundKind or LimitedHeroKind or GiftPackageKind));

    public static string GetOpenServerFundPrice() =>
        GetPacksOfKind(FundKind).FirstOrDefault() is { } fund ? PriceWithUnit(fund) : "";

    /// <summary>Returns the packs with limited heroes whom the player has neither bought nor received.</summary>
    public static List<JsonTree> GetLimitHeroList() => [.. GetPacksOfKind(LimitedHeroKind).Where(static row =>
        "limit_hero." + Row("item", FirstItem(row)).GetString("hero_id") is var heroPath
        && !Store.GetBool(heroPath + ".is_recharged") && !Store.GetBool(heroPath + ".is_get"))];

    public static int GetGiftPlanRemainingDays(string planId) => Store.GetInt($"gift_plan.{planId}.days");

    public static void SetWantToBuyPackageID(string package_id, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(
            "gift_package/wantToBuy", JsonTree.Create("package_id", package_id), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Asks the server to refresh the offered gift packages.</summary>
    public static void RefreshGiftPackgeByGd(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("gift_package/refresh", new JsonTree(), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Starts the payment for the fund of a new server.</summary>
    public void RechargeOpenServerFund() => RequestPayments(GetPacksOfKind(FundKind).Take(1));

    /// <summary>Starts the payment for the pack with a limited hero.</summary>
    public void RechargeLimitHeroByID(string itemId) =>
        RequestPayments(GetPacksOfKind(LimitedHeroKind).Where(row => FirstItem(row) == itemId));

    internal static string PriceWithUnit(JsonTree row) =>
        row.GetString("show_price") is { Length: > 0 } text
            ? text
            : $"{row.GetString("unit")} {row.GetString("price")}";

    private static IEnumerable<JsonTree> GetPacksOfKind(int kind) =>
        GetAllSkuList().Where(row => row.GetInt("tag2") == kind);

    private static string FirstItem(JsonTree row) => row.GetStringList("item_list") is [var item, _, ..] ? item : "";

    private static bool IsOnSale(string id, JsonTree row)
    {
        if (Store.GetSubJsonTree("pay.history." + id) is { } history && row.GetInt("buy_times") != 0
            && history.GetString("version") == row.GetString("version")
            && history.GetInt("times") >= row.GetInt("buy_times"))
            return false;
        var tasks = GlobalManager.main_actor!.GetTaskController();
        return row.GetInt("mcard") switch
        {
            1 => !tasks.IsBoughtMonthCard(),
            2 => tasks.IsBoughtMonthCard() && !tasks.IsBoughtSuperMonthCard(),
            _ => true,
        };
    }

    private void RequestPayments(IEnumerable<JsonTree> rows)
    {
        foreach (var sku in rows.Select(static row => row.Clone()))
        {
            sku["recharge_id"] = sku.GetString("id");
            RequestPay(sku);
        }
    }
}
