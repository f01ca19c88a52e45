/*
 * Decides by feature id whether special conditions override the table row. Most offers and events
 * yield false once they are over and null otherwise, which leaves the decision to the row.
 * ACCOUNT_NUMBERS1, ANCIENT2 and ARENA yield true or false, so they must check any required levels
 * themselves. The helpers below read end times in two forms: absolute, or in seconds after the
 * login.
 */
namespace Movra.Game;

// Features with conditions that their table rows can't express.
public partial class FeatureController
{
    /// <summary>
    /// Whether a feature's special conditions unlock it. Null if the conditions in its table row decide.
    /// </summary>
    private bool? CheckSpecialConditions(string id, JsonTree cfg) => id switch
    {
        "AVENGER" => IsOfferOver("revenge_pay") ? false : null,
        "RESTORE" => IsOfferOver("restore_pay") ? false : null,
        "KINGDOM_SALE" => IsSaleOver("kingdomSale") ? false : null,
        "FLASH_SALE" => IsSaleOver("panic_buying") ? false : null,
        "GIFT" => Store.GetInt("payment_first.quick_fn") != 0 || Now >= Store.GetInt("payment_first.quick_last_time")
            ? false
            : null,
        "FIRST_GIFT" => Object.FindActivityController()?.GetFirstPaymentGiftState() != 0 ? false : null,
        "H3" => Store.GetInt("payment_first.ice_fn") != 0 || IsPast("payment_first.ice_last_time") ? false : null,
        "H7" => Store.GetInt("payment_first.h7_fn") != 0 || IsPast("payment_first.h7_last_time") ? false : null,
        "THEME_ACTIVITY" => Store.GetSubJsonTree("themeActivity") is not { } theme || Now >= theme.GetInt("reward_time")
            ? false
            : null,
        "OPEN_DAY" => IsKingdomActivityOpen() ? null : false,
        "ACCOUNT_NUMBERS1" => IsBuildLvEnough(cfg) && IsLordLvEnough(cfg)
            && Object.FindAccountController()?.ShouldBind == true,
        "ANCIENT2" => Object.FindWorldController() is { } world
            && (world.IsOpenAncient() || world.IsAncientPreparationPeriod()),
        "ARENA" => IsLordLvEnough(cfg),
        _ => null,
    };

    /// <summary>Whether a number of seconds has passed since the login.</summary>
    private static bool HasPassedSinceLogin(int seconds) => Now >= TimeMgr.instance.LoginTime + seconds;

    /// <summary>
    /// Compares an absolute end time. Zero or less means no end, so the result is false.
    /// </summary>
    private bool IsPast(string endTimePath) => Store.GetInt(endTimePath) is > 0 and var time && Now >= time;

    /// <summary>
    /// Here last_time counts seconds from the login: with a login at 1000 and a value of 300, the
    /// sale is over from 1300. Unlike in IsPast, a value below 1 means over.
    /// </summary>
    private bool IsSaleOver(string sale) =>
        Store.GetInt(sale + ".last_time") is var endAfterLogin
            && (endAfterLogin < 1 || HasPassedSinceLogin(endAfterLogin));

    /// <summary>
    /// An empty pay_id or last_time counts as over; only then is last_time read as seconds after
    /// the login.
    /// </summary>
    private bool IsOfferOver(string offer) =>
        Store.GetString(offer + ".pay_id") == ""
            || Store.GetString(offer + ".last_time") == ""
            || HasPassedSinceLogin(Store.GetInt(offer + ".last_time"));

    /// <summary>
    /// True if at least one open activity has a non-empty entry in row "1" of activity_entry. A
    /// missing or empty row, or a missing controller, gives false.
    /// </summary>
    private bool IsKingdomActivityOpen() =>
        ConfigManager.GetConfig("activity_entry", "1") is { IsEmpty: false } entries
        && Object.GetComponent<ZubKingdomActivityController>()?.m_openActvityData.Exists(activity =>
            entries.GetString(activity.GetString("activity_id")) != "") == true;
}
