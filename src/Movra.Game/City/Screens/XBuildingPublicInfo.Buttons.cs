namespace Movra.Game;

// Shows the buttons for the next level, with its price and duration.
public partial class XBuildingPublicInfo
{
    private Label? m_price;
    private int m_upgrade_need_diamond;

    /// <summary>
    /// The price in diamonds of getting the next level at once, including all missing resources and items. Setting it
    /// updates the label.
    /// </summary>
    [NotInTemplate]
    public int Upgrade_need_diamond
    {
        get => m_upgrade_need_diamond;
        set
        {
            m_upgrade_need_diamond = value;
            m_price ??= FindWidget<Label>("NeedDiamond");
            if (value == 0)
                m_price.SetTextKey("free_shop");
            else
                m_price!.Text = NumberFormat.Grouped(value);
        }
    }

    /// <summary>
    /// Shows the price, the duration and the buttons for the next level, or hides them if there is none. <see
    /// cref="ShowConditionsList"/> must be called first, because it finds the missing resources and items that the
    /// price includes.
    /// </summary>
    /// <param name="levels">The rows of all levels of the building's type.</param>
    public void ShowBtn(
        string RightInfo, string buildingType, JsonTree? levels, int nextLevel, string slotId, string uiName,
        ZubCityController zubCityCtrl)
    {
        try
        {
            SetCaptions(nextLevel, isNew: nextLevel == FirstLevel(levels));
            var row = levels?.GetSubJsonTree(NumberFormat.ToInvariant(nextLevel));
            var current = levels?.GetSubJsonTree(NumberFormat.ToInvariant(nextLevel - 1));
            Show("RemoveBuildBtn", (row ?? current)?.GetInt("removable") is > 0 && nextLevel > 1);
            Show("HelpBtn", false);
            Show("FreeBtn", false);
            Show("TimeUpgradeProgress", false);
            Show("SpeedDiamondBtn", row is not null);
            Show("TimeShow", row is not null);
            Show("UpgradeBtn", row is not null);
            if (row is null)
                return;
            ShowPrice(row);
            BuildingScreens.PointAtUpgrade(this, buildingType, ArrowDirection.NONE);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>Returns the lowest level of a building type: usually 1, but 40 for the star tower.</summary>
    public static int FirstLevel(JsonTree? levels) =>
        levels?.Keys.FirstOrDefault() is { } first ? int.Parse(first, CultureInfo.InvariantCulture) : 0;

    private void SetCaptions(int level, bool isNew)
    {
        var (instantKey, normalKey) = isNew ? ("castle_immBuild", "castle_construction")
            : level > BuildingScreens.MaxLevelWithoutStars ? ("Maincity_339", "Maincity_340")
            : ("Institute_14", "Institute_10");
        xLabel("SpeedUpgrade").SetTextKey(instantKey);
        xLabel("UpgradeBtn/Upgrade").SetTextKey(normalKey);
    }

    private void ShowPrice(JsonTree row)
    {
        var baseSeconds = row.GetInt("need_time");
        var seconds = BuildingRule
            .CalculateConstructionSeconds(baseSeconds, Buffs.GetTotalBuffValue(BuffKeys.SPD_BUILD), LoginBonusFactor);
        xLabel("OriginalTime").Text = $"[s]{FormatDuration(baseSeconds)}[/s]";
        Show("OriginalTime", baseSeconds != seconds);
        xLabel("RealTime").Text = FormatDuration(seconds);

        var items = Player.GetZubItemController();
        var price = items.GetNeedDiamond("T", Math.Max(seconds - Lord.vip_free_time, 0));
        foreach (var (code, _) in dRes)
            price += items.GetNeedDiamond(code, dRes.GetInt(code));
        foreach (var (id, _) in dItem)
            price += dItem.GetInt(id) * (ConfigManager.GetConfig("item_sell", id)?.GetInt("D_purchase") ?? 0);
        Upgrade_need_diamond = price;
    }

    private void Show(string name, bool isShown) => FindChild(name)?.SetActive(isShown);

    private static string FormatDuration(int seconds) =>
        XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", "");
}
