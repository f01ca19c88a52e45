namespace Movra.Game;

/// <summary>A building's place in the city, named by its number. Its kinds add what the building does.</summary>
[FillsTemplate("signs/block_lock", "signs/bottomInfo", "signs/bubble", "signs/build_progress", "signs/top")]
public partial class SceneItem : XUIBehaviour, IClickReceiver
{
    protected const string Empty = "B0";
    protected const string VoiceBuilding = "Voice_Building_Task2";

    public int m_build_idu { get; private set; }

    /// <summary>The type code of the building; "B0" for none.</summary>
    public string m_build_id { get; private set; } = Empty;

    public int m_build_lv { get; private set; }

    /// <summary>A building site is shown.</summary>
    public bool isPlayUpgradeAnim { get; private set; }

    public XBuildingModel? buildingModel => Object.Find("buildingModel")?.GetComponent<XBuildingModel>();

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static ZubCityController m_zubCityCtrl => Player.GetZubCityController();

    protected static PropController m_propCtrl => Player.GetPropController();

    protected static GuideController RedPoints => Player.GetGuideController();

    protected static FeatureController Features => Player.GetFeatureController();

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    protected JsonTree? m_data { get; private set; }

    protected string Idu => Object.Name;

    protected bool IsBuilt => m_build_id != Empty;

    protected JsonTree? m_build_cfg => ZubCityController.GetBuildingCfg(m_build_id, m_build_lv);

    private JsonTree Place => ConfigManager.GetConfig("building_pos", Idu) ?? JsonTree.Empty;

    private int NeededCastle => Place.GetInt("unlock_b1_lv", 1);

    /// <summary>Whether the castle is high enough for anything to be built here.</summary>
    private bool IsOpen => NeededCastle <= m_zubCityCtrl.castleLevel;

    /// <summary>Shows a building of the player's list, or an empty slot.</summary>
    public virtual void SetBuild(JsonTree? data)
    {
        m_data = data;
        m_build_idu = int.Parse(Idu, CultureInfo.InvariantCulture);
        var type = data?.GetString("build_id") is { Length: > 0 } id ? id : Empty;
        if (type != m_build_id)
            (m_build_id, m_lastGetResTime) = (type, Now);
        m_build_lv = data?.GetInt("build_lv") ?? m_build_lv;
        ShowModel();
        UpdateQueueBuild();
        ShowSigns();
        Refresh();
    }

    /// <summary>Shows whether the building is being raised, and celebrates when that is over.</summary>
    public virtual void UpdateQueueBuild()
    {
        var job = IsBuilt ? m_zubCityCtrl.TryGetBuildOnUpgradeQueenData(Idu) : null;
        var wasRising = isPlayUpgradeAnim;
        isPlayUpgradeAnim = job != null;
        ShowScenery("UpgradeBuildingAnim", "models/city/scaffold", isPlayUpgradeAnim);
        if (job != null)
        {
            var end = job.GetInt("time");
            ResetCollectResourceTime(end);
            ShowProgress(new Work(UpgradeIcon, end, end - job.GetInt("start_time")));
        }
        else if (wasRising && IsBuilt)
        {
            UpgradeComplete();
        }
    }

    public void UpgradeComplete()
    {
        ResetCollectResourceTime(0);
        SuccessUpgradeAnim();
    }

    public void OnClick() => OnClick3D(Object);

    /// <summary>A tap brings the building into view and opens its menu.</summary>
    public virtual void OnClick3D(SceneObject obj)
    {
        if (!IsBuilt)
        {
            OnB0Click();
            return;
        }
        Focus(() =>
        {
            ShakeBuilding();
            ShowMenuBtn();
        });
    }

    /// <summary>Offers what can be built on an empty slot, or tells what it waits for.</summary>
    public virtual void OnB0Click()
    {
        if (IsOpen && m_zubCityCtrl.isUnlockBuilding(Idu))
            B0BuildingBuild(Place.GetString("type"));
        else if (IsOpen)
            UIMgr.instance.ShowMessage("slot_needs_island");
        else
            UIMgr.instance.ShowMessage(m_zubCityCtrl.CheckSlotIsOpen(Idu)!);
    }

    /// <summary>
    /// Finishes a construction that is free by now, while a guide leads the player; true when that took the tap.
    /// </summary>
    public bool HandleClickWhenGuiding(bool needClickFree)
    {
        if (!(TaskController.isGuiding || needClickFree) || !m_zubCityCtrl.BuildintCanFree(Idu))
            return false;
        m_zubCityCtrl.FreeBuildBuilding(Idu, m_build_lv, 1, null);
        return true;
    }

    /// <summary>Whether a feature is open; if not, the player is told why.</summary>
    protected static bool MayEnter(string feature)
    {
        var isOpen = Features.CheckFeatureIsUnlock(feature);
        if (!isOpen)
            UIMgr.instance.ShowMessage(Features.GetUnlockTip(feature));
        return isOpen;
    }

    protected override void OnStart()
    {
        base.OnStart();
        var events = GlobalManager.instance.eventService;
        events.SetEventListener("ShowBuildingUINameLv", this, OnRemoveBreathingEffect);
        events.SetEventListener("MapBlockEvent", this, CheckUpgrade);
    }

    /// <summary>Shows anew what the building is busy with and what waits for the player in it.</summary>
    protected void Refresh()
    {
        if (GlobalManager.main_actor == null || ui_target == null)
            return;
        if (!isPlayUpgradeAnim)
            ShowProgress(IsBuilt ? RunningWork() : null);
        ShowTip("BuildStarTip", m_starUpTipActive ? "star" : null, OpenStarUp);
        ShowTips();
        SetCollectRes();
    }

    /// <summary>Refreshes whenever one of these red points changes.</summary>
    protected void RefreshOnRedPoints(params ReadOnlySpan<string> nodes)
    {
        foreach (var node in nodes)
            RedPoints.SetEventListener(node, this, RefreshSoon);
    }

    /// <summary>Refreshes whenever the player's data change at one of these paths.</summary>
    protected void FollowData(params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            m_propCtrl.SetPropertyChangeEventListener(path, this, RefreshSoon);
    }

    /// <summary>
    /// Shows or hides a child of the slot, which gets its model when it is first shown: figures are slow to make.
    /// </summary>
    protected void ShowScenery(string name, string model, bool isShown)
    {
        if (Object.Find(name) is not { } holder)
            return;
        if (isShown && holder.ChildCount == 0)
            GlobalManager.CreateTemplate(holder, model);
        holder.SetActive(isShown);
    }

    protected void PlayClickSound() => UIMgr.instance.PlaySound("sound/click_" + m_build_id, VoiceBuilding);

    /// <summary>Offers the buildings of a category for this empty slot.</summary>
    protected virtual void B0BuildingBuild(string type) => Focus(() => UICityFunctionBuilding.Show(type, Idu));

    protected void Focus(StdCallbackFunc then)
    {
        if (Object.GetComponentInParent<XMainCityMap>() is { } map)
            map.MoveToBuildIdu(Idu, then, false);
        else
            ZhuChengCityController.MoveToBuildIdu(Idu, then);
    }

    private void RefreshSoon(XEvent e)
    {
        if (IsRunning)
            NextFrameOnce(nameof(Refresh), _ => Refresh());
    }

    private void ShowModel()
    {
        buildingModel?.Object.SetActive(IsBuilt);
        if (IsBuilt)
            buildingModel?.Show(m_build_id, m_build_lv);
        var isCleared = IsBuilt || IsOpen;
        Object.Find("plot")?.SetActive(!IsBuilt && isCleared);
        Object.Find("wild")?.SetActive(!isCleared);
        ShowFlatIcon();
    }

    // Where a building site is shown, its going is the celebration.
    private void CheckUpgrade(XEvent e)
    {
        if (e.ps.GetString("build_idu") == Idu && !isPlayUpgradeAnim)
            UpgradeComplete();
    }
}
