namespace Movra.Game;

/// <summary>Lists the marches that are on their way to the player's city.</summary>
public class UIWatchTowerWarning : TroopScreen
{
    public const string Screen = "WatchTowerWarningUI";

    private const string TalentRedPoint = "lord.genius";

    /// <summary>The building level from which the screen shows times of arrival.</summary>
    private const int ArrivalTimeLevel = 9;

    private JsonTree m_data = JsonTree.Empty;

    public UIWatchTowerWarning() => modal = MODAL_TYPE.MODAL;

    private static WatchTowerController Tower => Player.Need<WatchTowerController>();

    /// <summary>
    /// Describes the watchtower's current effect. Looks up the watchtower itself, because the screen may have been
    /// opened from the castle.
    /// </summary>
    private static string curBuildingEffect => Text(ZubCityController.GetBuildingCfg(
        EnumBuildName.Watchtower,
        Store.GetInt($"maincity.building_list.{City.GetBuildIduById(EnumBuildName.Watchtower)}.build_lv"))
            ?.GetString("extra_effect") ?? "");

    /// <param name="is_need_back_world">Whether closing the screen returns to the world map, at <paramref
    /// name="back_world_pos"/>.</param>
    public static void Show(string build_idu, Vector2 back_world_pos, bool is_need_back_world) =>
        Tower.GetArmyInfoLog(log =>
            BuildingScreens.OpenFocused(Screen, build_idu, JsonTree.Create(
                "build_idu", build_idu, "data", log, "back_world_pos", back_world_pos,
                "back_k", PlayerInfo.k, "is_need_back_world", is_need_back_world)));

    /// <summary>
    /// Closes the screen without moving the world map back, because the caller is about to show another position there.
    /// </summary>
    [Callable]
    public void Leave()
    {
        Args["is_need_back_world"] = false;
        CloseUI();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        ScreenshotsManager.OnNeedScreenUIClose(m_build_idu);
        // Leaves the map alone if the screen closes because another scene is loading behind the clouds.
        if (HasPlayer && !UICloudLoading.IsClosingOrClosed && Args.GetBool("is_need_back_world")
            && Args.GetObject("back_world_pos") is Vector2 position)
            UIWorldMap.ShowAndMove((int)position.X, (int)position.Y, false, Args.GetInt("back_k"), null, null, true);
    }

    /// <summary>Shows the latest log. Also updates the screen with the details of a march.</summary>
    public void ReGetData()
    {
        m_data = Store.GetSubJsonTree("ArmyInfoLog") ?? JsonTree.Empty;
        UpdateUI();
        UIMgr.instance.OnEvent("WatchTowerFunctionUI", "UpdateData", m_data);
    }

    [Callable]
    public void UpdateUI()
    {
        var marches = m_data.GetSubJsonTreeList("log").FindAll(WatchTowerController.IsComing);
        var marchIds = marches.ConvertAll(static march => march.GetString("marching_id"));
        var allIgnored = marchIds.TrueForAll(Tower.IsIgnoreAttackAlert);
        xWidget<XList>("list").Fill(marches, ShowMarch);
        SetText("EffectLabel", curBuildingEffect);
        SetActive("Effect", curBuildingEffect.Length > 0);
        SetActive("AssaulterTip", marches.Count == 0);
        SetActive("IgnoreAllBtn", marches.Count > 0);
        xButton("IgnoreAllBtn").SetTextKey(allIgnored ? "word_ignoreCancel" : "word_ignoreAll");
        xButton("IgnoreAllBtn").SetButtonSpriteName(allIgnored ? "btn_lvse" : "btn_chengse");
        OnTap("IgnoreAllBtn", () => SetIgnored(marchIds, !allIgnored, "all"));
    }

    /// <summary>Updates the badges of the buttons.</summary>
    public void UpdateRed()
    {
        xButton("btn_INCREASE").SetGuideCount(Buffs.GetCityBuffCount());
        xButton("btn_Genius").SetGuidePoint(Player.GetGuideController().IsNeedHandle(TalentRedPoint));
    }

    /// <summary>
    /// Called when another screen closes. If it is the refuge's screen, moves the camera back to the building of this
    /// screen.
    /// </summary>
    public void CloseThis(XEvent xe)
    {
        if (IsActive() && xe.ps.GetString("uiName") == "RefugeBuildingInfoUI")
            ScreenshotsManager.GetBuildingShots(m_build_idu, static _ => { }, ScreenshotsManager.WATCH_TOWER_OFFSET);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UIMgr.instance.eventService.SetEventListener(WatchTowerController.StatusChange, this, _ =>
        {
            if (IsActive())
                ReGetData();
        });
        Player.GetEventController().SetEventListener("CloseUI", this, CloseThis);
        Player.GetGuideController().SetEventListener(TalentRedPoint, this, _ => UpdateRed());
        OnTap("btn_B31", static () => UIRefugeBuildingInfo.Show(City.GetBuildIduById(EnumBuildName.Soldiers_Cave)));
        OnTap("btn_INCREASE", static () => UICastleBuildingIncrease.Show(-1));
        OnTap("btn_Genius", static () => UILordTech.Show(""));
    }

    protected override void Draw()
    {
        m_data = Args.GetSubJsonTree("data", JsonTree.Empty);
        UpdateUI();
        UpdateRed();
    }

    private static void SetIgnored(List<string> marchIds, bool isIgnored, string messageSuffix)
    {
        if (isIgnored)
            Tower.AddAllIgnore(marchIds);
        else
            Tower.RemoveAllIgnore(marchIds);
        ShowMessage((isIgnored ? "msg_ignore_" : "msg_ignoreCancel_") + messageSuffix);
    }

    private void ShowMarch(SceneObject row, JsonTree march)
    {
        var (id, end, wave) =
            (march.GetString("marching_id"), march.GetInt("offensive.end_time"), march.GetInt("offensive.rebel", -1));
        var isIgnored = Tower.IsIgnoreAttackAlert(id);
        var showsArrival = Building.GetInt("build_lv") >= ArrivalTimeLevel;
        ZubCityController.GetassaultTypeIcon(march.GetInt("type"), out var icon, out var description, out _);
        row.GetWidget<Sprite>("Icon").SetSpriteName(icon);
        row.SetText("Desc", wave >= 0 ? $"{Text("word_traitor")} ({Text("word_wave", wave)})" : Text(description));
        row.SetActive("Progress", showsArrival);
        if (showsArrival)
            row.StartTimer(end - Now, end - march.GetInt("time"), UpdateUI);
        row.SetActive("Ignored", isIgnored);
        row.GetWidget<Button>("IgnoreBtn").SetButtonSpriteName(isIgnored ? "btn_yihulve" : "btn_hulve");
        row.GetWidget<Button>("IgnoreBtn").SetListener(() => SetIgnored([id], !isIgnored, "one"));
        row.GetWidget<Button>("ViewBtn").SetListener(() =>
            UIWatchTowerFunction.Show(UIWatchTowerFunction.CreateMarchDetails(march, curBuildingEffect)));
    }
}
