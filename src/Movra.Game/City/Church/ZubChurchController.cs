namespace Movra.Game;

/// <summary>The souls of the fallen, and the holy water that revives them.</summary>
public class ZubChurchController : XActorBehaviour
{
    public const string Church = "B38", Slot = "8";

    /// <summary>Water comes once this many seconds have passed.</summary>
    public const int StepSeconds = 60;

    private const string ShownWater = "churchView.water_btn";

    private int m_lastTime;
    private int m_curWaterNum;
    private int water_limit;
    private bool m_isStepping;

    /// <summary>The holy water as the server last told it.</summary>
    public int SoulWater => Store.GetInt("churchView.water");

    /// <summary>Since when water has been gathering.</summary>
    public int StartTime => Store.GetInt("churchView.pro_time");

    /// <summary>How many of each kind can be called back.</summary>
    public Dictionary<string, int> SoulSoldierList => Store.GetSubJsonTree("churchView.soul_list") is { } souls
        ? souls.GetKeys().Where(kind => souls.GetInt(kind) != 0).ToDictionary(static kind => kind,
            kind => souls.GetInt(kind))
        : [];

    /// <summary>Water gathers up to what the church holds, and no further than the waiting souls need.</summary>
    public int WaterCap =>
        Math.Min(Effect.GetInt("water_limit"), SoulSoldierList.Sum(static souls => WaterFor(souls.Key, souls.Value)));

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private JsonTree Effect => TroopRules.Effect(Church, Object.GetZubCityController().GetBuildLv(Church));

    public static int WaterFor(string id, int count) => count * TroopRules.Row(id).GetInt("cost_water");

    public void GetChurchInfo(UIEventCallback? cb) => Request("ChurchAction.Info", new JsonTree(), cb);

    /// <param name="list">How many of each kind.</param>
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
        Store.SetPropertyChangeEventListenerNextFrameOnce("churchView", "ChurchRed", this, _ => CheckRed());
        UIMgr.instance.eventService.SetEventListener("build_complete", this, _ => CheckRed());
        CheckRed();
        Store.SetPropertyChangeEventListener("churchView", this, _ => InitWater());
        Store.SetPropertyChangeEventListener($"maincity.building_list.{Slot}.build_lv", this, _ => InitWater());
        Store.SetInt(ShownWater, SoulWater);
        InitWater();
    }

    protected override void OnLogicFrameUpdate()
    {
        if (m_curWaterNum >= water_limit || Now <= m_lastTime + StepSeconds)
            return;
        (m_curWaterNum, m_lastTime) = (Math.Min(water_limit, m_curWaterNum + Effect.GetInt("gather_spd")), Now);
        m_isStepping = true;
        Store.SetInt(ShownWater, m_curWaterNum);
        m_isStepping = false;
    }

    private void Request(string action, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) =>
        {
            UpdateChurchData(reply);
            cb?.Invoke(reply);
        });

    private void UpdateChurchData(JsonTree data)
    {
        var changes = new JsonTree { ["churchView.soul_list"] = data.GetSubJsonTree("soul_list") ?? new JsonTree() };
        if (data.ContainsKey("water"))
            changes["churchView.water"] = changes[ShownWater] = data.GetInt("water");
        if (data.ContainsKey("pro_time"))
            changes["churchView.pro_time"] = data.GetInt("pro_time");
        Store.UpdatePropertySet(changes);
    }

    private void OnUpdateSoulList(XEvent e)
    {
        var souls = new JsonTree();
        foreach (var kind in e.ps.GetSubJsonTreeList("soldier"))
            souls[kind.GetString("id")] = kind.GetInt("num");
        if (souls.IsEmpty)
            return;
        var data = JsonTree.Create("soul_list", souls);
        if (SoulSoldierList.Count == 0)
            data["pro_time"] = Now;
        UpdateChurchData(data);
    }

    private void OnUpdateSoulWater(XEvent e) =>
        Store.UpdatePropertySet(
            new JsonTree { ["churchView.water"] = e.ps.GetInt("water"), [ShownWater] = e.ps.GetInt("water") });

    private void InitWater()
    {
        if (!m_isStepping)
            (m_curWaterNum, water_limit, m_lastTime) = (SoulWater, WaterCap, Now);
    }

    /// <summary>Marks a church that is full while souls wait, or comes back when it will be.</summary>
    private void CheckRed()
    {
        if (!Object.GetFeatureController().CheckFeatureIsUnlock(Church) || Effect is not { IsEmpty: false } effect)
            return;
        var missing = effect.GetInt("water_limit") - SoulWater;
        var speed = effect.GetFloat("gather_spd");
        var fullAt = missing <= 0
            ? 0
            : speed > 0 ? StartTime + StepSeconds * (int)MathF.Ceiling(missing / speed) : int.MaxValue;
        var soulsWait = SoulSoldierList.Count > 0;
        Object.GetGuideController().SetHandleState(
            "churchView.full", soulsWait && Now >= fullAt && Object.GetZubCityController().isUnlockBuilding(Slot));
        if (soulsWait && Now < fullAt)
            TimerMgr.instance.SetEndTimeTimer(this, "ChurchViewCheckRed", fullAt, CheckRed);
    }
}
