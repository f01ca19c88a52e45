namespace Movra.Game;

/// <summary>
/// A building slot in the city. The name of its object is the slot's number. Derived classes add what each kind of
/// building does.
/// </summary>
[UsesTemplate("signs/block_lock", "signs/bottomInfo", "signs/bubble", "signs/build_progress", "signs/top")]
public partial class SceneItem : XUIBehaviour, IClickReceiver
{
    protected const string NoBuilding = "B0";
    protected const string BuildingSoundChannel = "Voice_Building_Task2";

    /// <summary>The number of the slot.</summary>
    public int m_build_idu { get; private set; }

    /// <summary>The type code of the building; "B0" for none.</summary>
    public string m_build_id { get; private set; } = NoBuilding;

    public int m_build_lv { get; private set; }

    /// <summary>Whether the building is under construction and the scaffold is shown.</summary>
    public bool isPlayUpgradeAnim { get; private set; }

    public XBuildingModel? buildingModel => Object.Find("buildingModel")?.GetComponent<XBuildingModel>();

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static ZubCityController m_zubCityCtrl => Player.GetZubCityController();

    protected static PropController m_propCtrl => Player.GetPropController();

    protected static GuideController RedPoints => Player.GetGuideController();

    protected static FeatureController Features => Player.GetFeatureController();

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    protected JsonTree? m_data { get; private set; }

    protected string SlotId => Object.Name;

    protected bool IsBuilt => m_build_id != NoBuilding;

    protected JsonTree? m_build_cfg => ZubCityController.GetBuildingCfg(m_build_id, m_build_lv);

    private JsonTree SlotRow => ConfigManager.GetConfig("building_pos", SlotId) ?? JsonTree.Empty;

    private int NeededCastleLevel => SlotRow.GetInt("unlock_b1_lv", 1);

    /// <summary>Whether the castle's level is high enough to build on this slot.</summary>
    private bool IsCastleHighEnough => NeededCastleLevel <= m_zubCityCtrl.castleLevel;

    /// <summary>Shows a building from the player's list, or an empty slot if <paramref name="data"/> is null.</summary>
    public virtual void SetBuild(JsonTree? data)
    {
        m_data = data;
        m_build_idu = int.Parse(SlotId, CultureInfo.InvariantCulture);
        var type = data?.GetString("build_id") is { Length: > 0 } id ? id : NoBuilding;
        if (type != m_build_id)
            (m_build_id, m_lastGetResTime) = (type, Now);
        m_build_lv = data?.GetInt("build_lv") ?? m_build_lv;
        ShowModel();
        UpdateQueueBuild();
        ShowSigns();
        Refresh();
    }

    /// <summary>
    /// Shows or hides the running construction. If it has just ended, plays the effect of a completed construction.
    /// </summary>
    public virtual void UpdateQueueBuild()
    {
        var job = IsBuilt ? m_zubCityCtrl.TryGetBuildOnUpgradeQueenData(SlotId) : null;
        var wasUpgrading = isPlayUpgradeAnim;
        isPlayUpgradeAnim = job != null;
        ShowScenery("UpgradeBuildingAnim", "models/city/scaffold", isPlayUpgradeAnim);
        if (job != null)
        {
            var end = job.GetInt("time");
            ResetCollectResourceTime(end);
            ShowProgress(new BuildingProgress(UpgradeIcon, end, end - job.GetInt("start_time")));
        }
        else if (wasUpgrading && IsBuilt)
        {
            UpgradeComplete();
        }
    }

    /// <summary>Restarts the production and shows that a construction is complete.</summary>
    public void UpgradeComplete()
    {
        ResetCollectResourceTime(0);
        SuccessUpgradeAnim();
    }

    public void OnClick() => OnClick3D(Object);

    /// <summary>Moves the building into view and opens its menu. An empty slot shows what can be built there.</summary>
    public virtual void OnClick3D(SceneObject obj)
    {
        if (!IsBuilt)
        {
            OnB0Click();
            return;
        }
        MoveIntoView(() =>
        {
            ShakeBuilding();
            ShowMenuBtn();
        });
    }

    /// <summary>Lists what can be built on an empty slot, or explains why the slot is still locked.</summary>
    public virtual void OnB0Click()
    {
        if (IsCastleHighEnough && m_zubCityCtrl.isUnlockBuilding(SlotId))
            B0BuildingBuild(SlotRow.GetString("type"));
        else if (IsCastleHighEnough)
            UIMgr.instance.ShowMessage("slot_needs_island");
        else
            UIMgr.instance.ShowMessage(m_zubCityCtrl.GetSlotLockReason(SlotId)!);
    }

    /// <summary>
    /// In the tutorial, finishes the building's construction if that is free. Returns whether it did.
    /// </summary>
    /// <param name="evenOutsideTutorial">Whether to do so outside the tutorial, too.</param>
    public bool HandleClickWhenGuiding(bool evenOutsideTutorial)
    {
        if (!(TaskController.isGuiding || evenOutsideTutorial) || !m_zubCityCtrl.BuildintCanFree(SlotId))
            return false;
        m_zubCityCtrl.FreeBuildBuilding(SlotId, m_build_lv, 1, null);
        return true;
    }

    /// <summary>Returns whether a feature is unlocked. If it isn't, shows the player how to unlock it.</summary>
    protected static bool CheckUnlocked(string feature)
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
        events.SetEventListener("MapBlockEvent", this, OnConstructionCompleted);
    }

    /// <summary>Updates the progress bar and the bubbles.</summary>
    protected void Refresh()
    {
        if (GlobalManager.main_actor == null || ui_target == null)
            return;
        if (!isPlayUpgradeAnim)
            ShowProgress(IsBuilt ? GetProgress() : null);
        ShowTip("BuildStarTip", m_starUpTipActive ? "star" : null, OpenStarConfirmation);
        ShowTips();
        SetCollectRes();
    }

    /// <summary>Calls <see cref="Refresh"/> whenever one of the given badges changes.</summary>
    protected void RefreshOnRedPoints(params ReadOnlySpan<string> redPointKeys)
    {
        foreach (var redPointKey in redPointKeys)
            RedPoints.SetEventListener(redPointKey, this, RefreshNextFrame);
    }

    /// <summary>Calls <see cref="Refresh"/> whenever the player's data changes at one of the given paths.</summary>
    protected void RefreshOnData(params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            m_propCtrl.SetPropertyChangeEventListener(path, this, RefreshNextFrame);
    }

    /// <summary>
    /// Shows or hides a child of the slot. The child's model is only created when it is first shown, because creating
    /// models is slow.
    /// </summary>
    protected void ShowScenery(string name, string model, bool isShown)
    {
        if (Object.Find(name) is not { } holder)
            return;
        if (isShown && holder.ChildCount == 0)
            GlobalManager.CreateTemplate(holder, model);
        holder.SetActive(isShown);
    }

    protected void PlayClickSound() => UIMgr.instance.PlaySound("sound/click_" + m_build_id, BuildingSoundChannel);

    /// <summary>Lists the buildings of a category that can be built on this empty slot.</summary>
    protected virtual void B0BuildingBuild(string type) =>
        MoveIntoView(() => UICityFunctionBuilding.Show(type, SlotId));

    protected void MoveIntoView(StdCallbackFunc onFocused)
    {
        if (Object.GetComponentInParent<XMainCityMap>() is { } map)
            map.MoveToBuildIdu(SlotId, onFocused, false);
        else
            ZhuChengCityController.MoveToBuildIdu(SlotId, onFocused);
    }

    private void RefreshNextFrame(XEvent e)
    {
        if (IsRunning)
            NextFrameOnce(nameof(Refresh), _ => Refresh());
    }

    private void ShowModel()
    {
        buildingModel?.Object.SetActive(IsBuilt);
        if (IsBuilt)
            buildingModel?.Show(m_build_id, m_build_lv);
        var isCleared = IsBuilt || IsCastleHighEnough;
        Object.Find("plot")?.SetActive(!IsBuilt && isCleared);
        Object.Find("wild")?.SetActive(!isCleared);
        ShowFlatIcon();
    }

    // Plays the completion effect, unless the slot still shows a scaffold. In that case UpdateQueueBuild plays the
    // effect when it removes the scaffold.
    private void OnConstructionCompleted(XEvent e)
    {
        if (e.ps.GetString("build_idu") == SlotId && !isPlayUpgradeAnim)
            UpgradeComplete();
    }
}
