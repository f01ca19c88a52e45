namespace Movra.Game;

// Shows the duration and price of the next level, and the buttons.
public partial class XBuildingPublicInfo
{
    private Label? m_price;
    private int m_upgrade_need_diamond;

    /// <summary>
    /// The price in diamonds for getting the next level at once, including all missing resources and items.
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
    /// Shows the price, the duration and the buttons for the next level, or hides them if there is none. Call <see
    /// cref="ShowConditionsList"/> first, because it finds the missing resources and items that the price includes.
    /// </summary>
    /// <param name="zub_building">The configuration of all levels of the building's type.</param>
    public void ShowBtn(
        string RightInfo, string build_id, JsonTree? zub_building, int nextBuild_Lv, string build_idu, string uiName,
        ZubCityController zubCityCtrl)
    {
        try
        {
            SetCaptions(nextBuild_Lv, isNew: nextBuild_Lv == FirstLevel(zub_building));
            var row = zub_building?.GetSubJsonTree(NumberFormat.LevelKey(nextBuild_Lv));
            var current = zub_building?.GetSubJsonTree(NumberFormat.LevelKey(nextBuild_Lv - 1));
            Show("RemoveBuildBtn", (row ?? current)?.GetInt("removable") is > 0 && nextBuild_Lv > 1);
            Show("HelpBtn", false);
            Show("FreeBtn", false);
            Show("TimeUpgradeProgress", false);
            Show("SpeedDiamondBtn", row is not null);
            Show("TimeShow", row is not null);
            Show("UpgradeBtn", row is not null);
            if (row is null)
                return;
            ShowPrice(row);
            BuildingScreens.PointAtUpgrade(this, build_id, ArrowDirection.NONE);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>Returns the lowest level of a building type, such as 40 for the star tower.</summary>
    public static int FirstLevel(JsonTree? zub_building) =>
        zub_building?.Keys.FirstOrDefault() is { } first ? int.Parse(first, CultureInfo.InvariantCulture) : 0;

    private void SetCaptions(int level, bool isNew)
    {
        var (instantText, normalText) = isNew ? ("castle_immBuild", "castle_construction")
            : level > BuildingScreens.LastPlainLevel ? ("Maincity_339", "Maincity_340")
            : ("Institute_14", "Institute_10");
        xLabel("SpeedUpgrade").SetTextKey(instantText);
        xLabel("UpgradeBtn/Upgrade").SetTextKey(normalText);
    }

    private void ShowPrice(JsonTree row)
    {
        var need = row.GetInt("need_time");
        var real = BuildingRule.Seconds(need, Buffs.GetTotalBuffValue(BuffKeys.SPD_BUILD), LoginBonusFactor);
        xLabel("OriginalTime").Text = $"[s]{FormatDuration(need)}[/s]";
        Show("OriginalTime", need != real);
        xLabel("RealTime").Text = FormatDuration(real);

        var items = Player.GetZubItemController();
        var price = items.GetNeedDiamond("T", Math.Max(real - Lord.vip_free_time, 0));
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
