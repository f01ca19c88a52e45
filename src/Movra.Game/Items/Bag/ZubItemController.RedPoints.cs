namespace Movra.Game;

// Badges that depend on the contents of the bag.
public partial class ZubItemController
{
    private const string FreeDrawPath = "lottery.free_one";

    private static JsonTree DrawTable => ConfigManager.GetConfig("f_hero_call") ?? JsonTree.Empty;

    /// <summary>Updates the badge for items that give the lord experience.</summary>
    public void CheckLordExpRedPoint()
    {
        if (IsUnlocked("PACK"))
            SetRedPoint("MORE.bagView.LORD_EXP", GetBagItemsByType((int)enItemType.LORD_EXP).Count > 0);
    }

    /// <summary>Updates the badges that appear when there are enough fragments to open a soul chest.</summary>
    public void CheckHeroStoneRedPoint()
    {
        if (!IsUnlocked("PACK"))
            return;
        foreach (var id in (ReadOnlySpan<string>)["STONE1", "STONE2"])
            SetRedPoint("MORE.bagView.special." + id, GetItemCfg(id) is { } row
                && GetItemCount(id) >= row.GetInt("use_num"));
    }

    /// <summary>
    /// Updates the badges for draws in the tavern. In the table, rows 1 and 2 are one and ten friendship draws, and
    /// rows 3 and 4 are one and ten hero draws.
    /// </summary>
    public void CheckPubLotterPoint()
    {
        var draws = DrawTable;
        if (draws.IsEmpty)
            return;
        if (IsUnlocked("FRIEND"))
        {
            var friendScrolls = GetItemCount(draws.GetString("2.cost_type"));
            SetRedPoint("publotter.friend.one", friendScrolls >= draws.GetInt("1.cost_num"));
            SetRedPoint("publotter.friend.ten", friendScrolls >= draws.GetInt("2.cost_num"));
        }
        var heroScrolls = GetItemCount(draws.GetString("4.cost_type"));
        SetRedPoint("publotter.advance.one", heroScrolls >= draws.GetInt("3.cost_num")
            || Store.GetInt(FreeDrawPath) > 0);
        SetRedPoint("publotter.advance.ten", heroScrolls >= draws.GetInt("4.cost_num"));
    }

    /// <summary>Updates the badges for items that change the lord's name or nickname.</summary>
    public void CheckChangeNameItem()
    {
        foreach (var id in (ReadOnlySpan<string>)["CN1", "CN2"])
            SetRedPoint("lord.change_name." + id, GetItemCount(id) > 0);
    }

    private void WatchRedPoints()
    {
        UpdateOnChange(CheckPubLotterPoint, $"{BagPath}.{DrawTable.GetString("3.cost_type")}",
            $"{BagPath}.{DrawTable.GetString("1.cost_type")}", FreeDrawPath);
        UpdateOnChange(CheckHeroStoneRedPoint, BagPath + ".STONE1", BagPath + ".STONE2");
        UpdateOnChange(CheckChangeNameItem, BagPath + ".CN1", BagPath + ".CN2");
        UpdateOnChange(CheckLordExpRedPoint, BagPath);
        NextFrameOnce("bag_red_points", _ =>
        {
            CheckHeroStoneRedPoint();
            CheckPubLotterPoint();
            CheckChangeNameItem();
            CheckLordExpRedPoint();
        });
    }

    private void UpdateOnChange(Action update, params ReadOnlySpan<string> paths)
    {
        CsCallbackFunc onChange = _ => update();
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, onChange);
    }

    private bool IsUnlocked(string feature) => Object.GetFeatureController().CheckFeatureIsUnlock(feature);

    private void SetRedPoint(string redPointKey, bool isShown) =>
        Object.GetGuideController().SetHandleState(redPointKey, isShown);
}
