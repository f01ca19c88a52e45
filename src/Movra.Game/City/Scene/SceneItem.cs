namespace Movra.Game;

/// <summary>A building's place in the city scene, named by its number.</summary>
public partial class SceneItem : XUIBehaviour, IClickReceiver
{
    private const string Empty = "B0";
    private const string VoiceBuilding = "Voice_Building_Task2";
    private const float RaisedSeconds = 3;
    private const float LookInterval = 5;

    /// <summary>When its goods were taken last.</summary>
    [NotInTemplate]
    public int LastCollectTime { get; set; }

    public int m_build_idu { get; private set; }

    /// <summary>The type code of the building; "B0" for none.</summary>
    public string m_build_id { get; private set; } = Empty;

    public int m_build_lv { get; private set; }

    protected JsonTree? m_data { get; private set; }

    protected static ZubCityController m_zubCityCtrl => GlobalManager.main_actor!.GetZubCityController()!;

    /// <summary>The slot's signs; null while the screen that holds them is closed.</summary>
    protected SceneObject? ui_target =>
        UIMgr.instance.GetUI(UIZhuCheng.Screen) is { ActiveSelf: true } signs ? signs.Find("building")?.Find(Object.Name) : null;

    private int NeededCastle => ConfigManager.GetConfig("building_pos", Object.Name)?.GetInt("unlock_b1_lv") ?? 1;

    protected XBuildingModel? buildingModel => xWidget<XBuildingModel>("buildingModel");

    /// <summary>Shows a building of the player's list, or an empty slot.</summary>
    public virtual void SetBuild(JsonTree? data)
    {
        m_data = data;
        m_build_idu = int.Parse(Object.Name, CultureInfo.InvariantCulture);
        m_build_id = data?.GetString("build_id") is { Length: > 0 } id ? id : Empty;
        m_build_lv = data?.GetInt("build_lv") ?? m_build_lv;
        var isBuilt = m_build_id != Empty;
        buildingModel?.Object.SetActive(isBuilt);
        if (isBuilt)
            buildingModel?.Show(m_build_id, m_build_lv);
        var isOpen = isBuilt || IsOpen();
        xSubObject("plot")?.SetActive(!isBuilt && isOpen);
        xSubObject("wild")?.SetActive(!isOpen);
        UpdateQueueBuild();
        ShowSigns();
        SetCollectRes();
    }

    /// <summary>Shows whether the building is being worked on.</summary>
    public virtual void UpdateQueueBuild() => xSubObject("UpgradeBuildingAnim")?.SetActive(m_zubCityCtrl.BuildOnUpgrade(m_build_idu));

    /// <summary>Celebrates a finished construction.</summary>
    public virtual void SuccessUpgradeAnim()
    {
        m_zubCityCtrl.CheckBuildUpgradeOver();
        if (xSubObject("SuccessUpgradeAnim") is { } place
            && GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "ui/jianzhushengji") is { } effect)
        {
            effect.SetPosition(UIMgr.WorldPosToUIWorldPos(place.GetPosition()));
            EngineObject.Destroy(effect, RaisedSeconds);
        }
        UIMgr.instance.PlaySound("sound/building_UP_public", VoiceBuilding);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = LookInterval;
        StartSmartUpdate();
        GlobalManager.instance.eventService.SetEventListener("MapBlockEvent", this, e =>
        {
            if (e.ps.GetString("build_idu") == Object.Name)
                SuccessUpgradeAnim();
        });
    }

    /// <summary>Whether the castle is high enough for anything to be built here.</summary>
    private bool IsOpen() => NeededCastle <= m_zubCityCtrl.castleLevel;
}
