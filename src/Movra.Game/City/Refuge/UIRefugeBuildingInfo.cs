namespace Movra.Game;

/// <summary>
/// The refuge's screen. It shows the hidden troops and the remaining time, or lets the player choose how long to hide
/// troops.
/// </summary>
public class UIRefugeBuildingInfo : TroopScreen
{
    /// <summary>Names of the tabs. The first tab belongs to the row "1" of the table "kelda_hide".</summary>
    private static readonly string[] s_tabs = ["One", "Two", "Three", "Four"];

    public UIRefugeBuildingInfo() => modal = MODAL_TYPE.MODAL;

    /// <summary>Maximum number of soldiers that can hide.</summary>
    public static int MaxSoldiers =>
        TroopTable.GetBuildingEffect(EnumBuildName.Castle, City.castleLevel).GetInt("soldier_limit");

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    /// <summary>Opens the screen. If the player is in the city, also brings the building into view.</summary>
    public static void Show(string slotId)
    {
        if (City.GetSlotLockReason(slotId) is { } closedReason)
            ShowMessage(closedReason);
        else if (!UIMain.inCity)
            Open("RefugeBuildingInfoUI", "build_idu", slotId);
        else
            BuildingScreens.OpenBeside("RefugeBuildingInfoUI", slotId, JsonTree.Create("build_idu", slotId),
                Vector2.Zero);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        ScreenshotsManager.OnNeedScreenUIClose(m_build_idu);
    }

    [Callable]
    public void UpdateUI()
    {
        var isHiding = City.shelterData?.GetInt("end_time") > Now;
        SetActive("ShelterListPanel", isHiding);
        SetActive("ShelterSelectPanel", !isHiding);
        if (isHiding)
            UpdateShelterPanel(City.shelterData!);
        else
            UpdateShelterSelectPanel();
    }

    public void UpdateShelterPanel(JsonTree shelterData)
    {
        var hidden = JsonTree.ToID_CountArray(shelterData.GetSubJsonTree("soldier", JsonTree.Empty));
        SetText("UnionInfo", Text("station_function_14", NumberFormat.Grouped(hidden.Sum(static kind => kind.count))));
        xWidget<XCountdown>("Time").stringFormatStr = Localization.Get("march_state_1");
        Object.StartTimer(shelterData.GetInt("end_time") - Now, SecondsOf(shelterData.GetString("time_id")), CloseUI);
        xWidget<XList>("List").Fill(hidden, static (row, kind) =>
        {
            row.GetWidget<Sprite>("Icon").SetSpriteName("Rect" + TroopTable.Row(kind.id).GetString("head"));
            row.SetText("SoldierName", TroopTable.Name(kind.id));
            row.SetText("SoldierNum", kind.count);
        });
        SetActive("LordDeployed", shelterData.GetInt("lord") > 0);
        xWidget<Picture>("LordDeployed/heroHead").Image = Lord.lordAvatar;
    }

    public void UpdateShelterSelectPanel()
    {
        Tabs.SetTab(s_tabs[0], false);
        foreach (var tab in s_tabs)
        {
            var time = XCountdown.GetTimeString(XCountdown.MODE.H_M_S, SecondsOf(TimeId(tab)), "", "");
            SetText($"Refuge{tab}Day", NameValue("Maincity_80", time));
        }
    }

    /// <summary>
    /// Opens the screen for selecting the troops to hide, for the duration that the given tab stands for.
    /// </summary>
    public void UpdateRefuge(string name) => UISelectRefugeSoldier.Show(TimeId(name), MaxSoldiers);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OkBtn", () => UpdateRefuge(Tabs.currentTab!.Name));
        OnTap("FuncBtn", () => City.ShelterGoHome(_ =>
        {
            ShowMessage("Maincity_84");
            Refresh("CastleBuildingIncreaseUI");
            City.GetUserSoldider(null);
            CloseUI();
        }));
    }

    protected override void Draw() => UpdateUI();

    private static string TimeId(string tab) => NumberFormat.ToInvariant(Array.IndexOf(s_tabs, tab) + 1);

    private static int SecondsOf(string time_id) => ConfigManager.GetConfig("kelda_hide")?.GetInt(time_id) ?? 0;
}
