namespace Movra.Game;

// Lists the features that the main screen and the menus show.
public partial class FeatureController
{
    private static readonly (string RedPointKey, string Feature)[] s_celebrationRanks =
        [("celebration.rank.1", "STRENGTH_RANK"), ("celebration.rank.2", "LORD_RANK"),
            ("celebration.rank.3", "CITY_RANK")];

    /// <summary>
    /// Returns the unlocked features whose required lord level is exactly <paramref name="lv"/>, by id.
    /// </summary>
    /// <param name="select_reminder">Whether to return only features whose unlocking is announced.</param>
    public JsonTree GetUnlockFunctionByLordLv(int lv, bool select_reminder)
    {
        var found = new JsonTree();
        foreach (var (id, cfg) in Rows)
            if (cfg.GetInt("lord_lv") == lv && (!select_reminder || cfg.GetInt("reminder") == 1)
                && CheckFeatureIsUnlock(id, cfg))
                found[id] = cfg;
        return found;
    }

    /// <summary>Returns the ids of the features that have an entrance in an area of the main screen.</summary>
    /// <param name="type_mobile">The main screen's mode: 1 city, 2 campaign level, 3 world map.</param>
    /// <param name="isUnlock">Whether to leave out locked features.</param>
    public List<string> getCfgByType(int type_mobile, UIdir direction, bool isUnlock)
    {
        var ids = new List<string>();
        foreach (var (id, cfg) in Rows)
            if (cfg.GetInt("direction") == (int)direction && cfg.GetIntList("type_mobile").Contains(type_mobile)
                && (!isUnlock || CheckFeatureIsUnlock(id, cfg)) && HasOfferNow(id))
                ids.Add(id);
        ids.Sort(sortCfgList);
        if (ids.Contains("GROWTH_FUND2") && activityCtrl?.CheckGrowthPlanIsShowMain() != 2)
            ids.Remove("GROWTH_FUND2");
        return ids;
    }

    /// <summary>Returns the ids of the features in a menu.</summary>
    /// <param name="type">The feature that opens the menu.</param>
    /// <param name="isUnlock">Whether to return only unlocked features. Otherwise locked features are included if their
    /// column "open" is 1.</param>
    public List<string> getCfgByFatherType(string type, bool isUnlock)
    {
        var ids = new List<string>();
        foreach (var (id, cfg) in Rows)
            if (cfg.GetString("farther_entrance") == type
                && CheckClosedOrAdminOnly(CheckFuncIsOpenByServer(id)) != false
                && ((!isUnlock && cfg.GetInt("open") == 1) || CheckFeatureIsUnlock(id, cfg))
                && (id != "INVITE" || cfg.GetInt("gm_see") != 1 || Store.isAdmin()))
                ids.Add(id);
        if (Object.FindOtherController()?.CheckAlreadySurvery() == false)
            ids.Remove("QUESTION");
        ids.Sort(sortCfgList);
        return ids;
    }

    public int sortCfgList(string idA, string idB) =>
        GetSortWeight(idA).CompareTo(GetSortWeight(idB)) is var order and not 0
            ? order
            : string.CompareOrdinal(idA, idB);

    /// <summary>Returns the icon of the entrance on the main screen that leads to a feature.</summary>
    public string? GetFatherEnterIcon(string id) => GetFatherEnterIcon(GetFeatureCfg(id), id);

    public string? GetFatherEnterIcon(JsonTree? cfg, string id)
    {
        while (cfg?.GetString("farther_entrance") is { Length: > 0 } parent)
            cfg = GetFeatureCfg(parent);
        return cfg?.GetString("icon");
    }

    /// <summary>Returns the first object that shows the given sprite, among an object and its descendants.</summary>
    public SceneObject? FindSceneObjectBySpriteName(SceneObject? go, string name) =>
        go == null ? null : go.GetComponentsInChildren<Sprite>(includeInactive: true)
            .Find(sprite => sprite.Image == name)?.Object;

    /// <summary>Whether all events of the celebration for new players are over.</summary>
    public bool IsCelebrationFinish()
    {
        if (activityCtrl is not { } activities)
            return true;
        return !activities.NoobViewIsOpen()
            && s_celebrationRanks.Index().All(rank => !CheckFeatureIsUnlock(rank.Item.Feature)
                || (activities.CheckCelRankOpenState(rank.Index + 1) == ZubActivityController.ContestOver
                    && guideCtrl?.IsNeedHandle(rank.Item.RedPointKey) != true))
            && (activities.CheckCelRankOpenState(
                (int)UICelebration.eCelebrationRankType.PAYMENT) == ZubActivityController.ContestOver
                || Store.GetInt("svip_lv") == 0 || !CheckFeatureIsUnlock("payment_rank"))
            && !activities.SevenDayIsOpen(1) && !activities.SevenDayIsOpen(2) && !activities.LoginInsIsOpen();
    }

    private static IEnumerable<(string Id, JsonTree Cfg)> Rows
    {
        get
        {
            foreach (var (id, value) in ConfigManager.GetConfig(TableName) ?? JsonTree.Empty)
                if (value is JsonTree cfg)
                    yield return (id, cfg);
        }
    }

    private int GetSortWeight(string id) => GetFeatureCfg(id)?.GetInt("weight") ?? 0;

    /// <summary>
    /// Whether a feature has something to offer now. Always true, except for the celebration for new players and the
    /// gift for returning players.
    /// </summary>
    private bool HasOfferNow(string id) => id switch
    {
        "CELEBRATION" => !GlobalManager.SELF_IN_ANCIENT
            && (!IsCelebrationFinish() || activityCtrl?.GemLotteryIsOpen() == true),
        "BACK" => Object.GetComponent<ZubShopController>()?.IsBackPaymentGiftShow() == true,
        _ => true,
    };
}
