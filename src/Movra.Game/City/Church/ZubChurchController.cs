namespace Movra.Game;

/// <summary>Manages the souls of fallen soldiers and the holy water that revives them.</summary>
public class ZubChurchController : XActorBehaviour
{
    public const string BuildingType = "B38", Slot = "8";

    /// <summary>Seconds between two increases of the holy water.</summary>
    public const int WaterIntervalSeconds = 60;

    private const string ShownWaterPath = "churchView.water_btn";

    private int m_lastWaterTime;
    private int m_curWaterNum;
    private int water_limit;
    private bool m_isAddingWater;

    /// <summary>The amount of holy water that the server last reported.</summary>
    public int SoulWater => Store.GetInt("churchView.water");

    /// <summary>Time when the church started to collect holy water.</summary>
    public int StartTime => Store.GetInt("churchView.pro_time");

    /// <summary>Fallen soldiers that can be revived, as the number of each type.</summary>
    public Dictionary<string, int> SoulSoldierList => Store.GetSubJsonTree("churchView.soul_list") is { } souls
        ? souls.GetKeys().Where(kind => souls.GetInt(kind) != 0).ToDictionary(static kind => kind,
            kind => souls.GetInt(kind))
        : [];

    /// <summary>Maximum amount of holy water: the church's capacity, but no more than the waiting souls need.</summary>
    public int WaterCap =>
        Math.Min(BuildingEffect.GetInt("water_limit"),
            SoulSoldierList.Sum(static souls => WaterCost(souls.Key, souls.Value)));

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private JsonTree BuildingEffect =>
        TroopTable.GetBuildingEffect(BuildingType, Object.GetZubCityController().GetBuildLv(BuildingType));

    public static int WaterCost(string id, int count) => count * TroopTable.Row(id).GetInt("cost_water");

    public void GetChurchInfo(UIEventCallback? cb) => Request("ChurchAction.Info", new JsonTree(), cb);

    /// <summary>Revives fallen soldiers.</summary>
    /// <param name="list">Number of soldiers to revive, by type.</param>
    public void SurviveSoldier(JsonTree list, UIEventCallback? cb) =>
        Request("ChurchAction.Survive", JsonTree.Create("list", list), cb);

    public void DisbandSoulSoldier(string id, int num, UIEventCallback? cb) =>
        Request("ChurchAction.Disband", JsonTree.Create("id", id, "num", num), cb);

    protected override void OnStart()
    {
        base.OnStart();
        var messages = Object.Need<ZubMsgDispatch>();
        messages.RegisterHandler(ZubMsgNo.ACK_CHURCH_SOUL_LIST, this, OnUpdateSoulList);
        messages.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_WATER, this, OnUpdateSoulWater);
        Store.SetPropertyChangeEventListenerNextFrameOnce("churchView", "ChurchRed", this, _ => UpdateRedPoint());
        UIMgr.instance.eventService.SetEventListener("build_complete", this, _ => UpdateRedPoint());
        UpdateRedPoint();
        Store.SetPropertyChangeEventListener("churchView", this, _ => InitWater());
        Store.SetPropertyChangeEventListener($"maincity.building_list.{Slot}.build_lv", this, _ => InitWater());
        InitWater();
    }

    protected override void OnLogicFrameUpdate()
    {
        if (m_curWaterNum >= water_limit || Now <= m_lastWaterTime + WaterIntervalSeconds)
            return;
        (m_curWaterNum, m_lastWaterTime) =
            (Math.Min(water_limit, m_curWaterNum + BuildingEffect.GetInt("gather_spd")), Now);
        m_isAddingWater = true;
        Store.SetInt(ShownWaterPath, m_curWaterNum);
        m_isAddingWater = false;
    }

    private void Request(string action, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) =>
        {
            UpdateChurchData(reply);
            cb?.Invoke(reply);
        });

    private void UpdateChurchData(JsonTree reply)
    {
        var changes = new JsonTree { ["churchView.soul_list"] = reply.GetSubJsonTree("soul_list") ?? new JsonTree() };
        if (reply.ContainsKey("water"))
            changes["churchView.water"] = changes[ShownWaterPath] = reply.GetInt("water");
        if (reply.ContainsKey("pro_time"))
            changes["churchView.pro_time"] = reply.GetInt("pro_time");
        Store.UpdatePropertySet(changes);
    }

    private void OnUpdateSoulList(XEvent e)
    {
        var souls = new JsonTree();
        foreach (var kind in e.ps.GetSubJsonTreeList("soldier"))
            souls[kind.GetString("id")] = kind.GetInt("num");
        if (souls.IsEmpty)
            return;
        var soulData = JsonTree.Create("soul_list", souls);
        if (SoulSoldierList.Count == 0)
            soulData["pro_time"] = Now;
        UpdateChurchData(soulData);
    }

    private void OnUpdateSoulWater(XEvent e) =>
        Store.UpdatePropertySet(
            new JsonTree { ["churchView.water"] = e.ps.GetInt("water"), [ShownWaterPath] = e.ps.GetInt("water") });

    private void InitWater()
    {
        if (m_isAddingWater)
            return;
        (m_curWaterNum, water_limit, m_lastWaterTime) = (SoulWater, WaterCap, Now);
        Store.SetInt(ShownWaterPath, SoulWater);
    }

    /// <summary>
    /// Updates the church's badge, which shows that souls are waiting and the church is full of holy water. If souls
    /// are waiting but the church isn't full, schedules another check for the time when it is.
    /// </summary>
    private void UpdateRedPoint()
    {
        if (!Object.GetFeatureController().CheckFeatureIsUnlock(BuildingType)
            || BuildingEffect is not { IsEmpty: false } effect)
            return;
        var missingWater = effect.GetInt("water_limit") - SoulWater;
        var speed = effect.GetFloat("gather_spd");
        var fullAt = missingWater <= 0
            ? 0
            : speed > 0 ? StartTime + WaterIntervalSeconds * (int)MathF.Ceiling(missingWater / speed) : int.MaxValue;
        var soulsWait = SoulSoldierList.Count > 0;
        Object.GetGuideController().SetHandleState(
            "churchView.full", soulsWait && Now >= fullAt && Object.GetZubCityController().isUnlockBuilding(Slot));
        if (soulsWait && Now < fullAt)
            TimerMgr.instance.SetEndTimeTimer(this, "ChurchViewCheckRed", fullAt, UpdateRedPoint);
    }
}
