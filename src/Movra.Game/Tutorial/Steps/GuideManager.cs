namespace Movra.Game;

/// <summary>Leads a new player by the steps of a table, until he has won the first level of the conquest.</summary>
public partial class GuideManager : XSmartBehaviour
{
    private const string NoRecord = "RecordId_0";

    private readonly Dictionary<string, GuideObj> guideMap = [];
    private readonly Dictionary<string, GuideObj> openDic = [];
    private TaskController? m_taskCtrl;

    /// <summary>The steps up to this record are over for good.</summary>
    [NotInTemplate]
    public string closeID { get; set; } = NoRecord;

    /// <summary>The record that the server has still to hear of; goes with the next request.</summary>
    [NotInTemplate]
    public string? waitSendRecordId { get; set; }

    /// <summary>The building that the next tap on a slot is to build; empty for none.</summary>
    [NotInTemplate]
    public string m_jumpBuildId { get; set; } = "";

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <summary>A lord of another world may have the same number, but hardly the same second.</summary>
    internal static string RecordKey => $"{Store.GetString("lord.uidk")}_{Store.GetInt("reg_time")}_guideRecordId";

    /// <summary>Lets a battle go on that a step has held. The city's never is.</summary>
    public static void ResumeBattle()
    {
        if (GlobalManager.instance.currentBattleState is { name: not "City" } battle)
            battle.Resume();
    }

    /// <summary>Goes on where the player left the guide, on this device or another.</summary>
    public void InitGuide()
    {
        state = STATE.IDLE;
        closeID = NoRecord;
        waitSendRecordId = null;
        m_jumpBuildId = "";
        m_misses = 0;
        m_waitingHint = null;
        m_taskCtrl = GlobalManager.main_actor!.FindTaskController();
        openDic.Clear();
        guideMap.Clear();
        string[] tables = Store.GetInt("jiemi_game_open") == 1 ? ["guide_3d", "guide_3d_1"] : ["guide_3d"];
        foreach (var (id, row) in tables.SelectMany(static name =>
            (ConfigManager.GetConfig(name) ?? JsonTree.Empty).SubTrees()))
            guideMap[id] = new GuideObj(id, row);

        var (told, kept) = (Store.GetString("client_data.task"), PreferenceStore.Current.GetString(RecordKey));
        if (Math.Max(GuideObj.NumberOf(told), GuideObj.NumberOf(kept)) > 0)
            AddCloseGuide(GuideObj.NumberOf(told) > GuideObj.NumberOf(kept) ? told : kept, true);
        AddOpenGuide("");
        foreach (var step in guideMap.Values.Where(step => IsClose(step.recordId)))
            AddOpenGuide(step.id);
        foreach (var step in openDic.Values.Where(static step => step.noInit).ToList())
            openDic.Remove(step.id);
        UpdateGuiding();
    }

    /// <summary>The guide leads until the first island is won, or until none of its steps is left.</summary>
    public void UpdateGuiding()
    {
        TaskController.isGuiding = Store.GetInt("highAttack.pass") < 1
            && guideMap.Values.Any(step => !IsClose(step.recordId));
        StartSmartUpdate();
    }

    public GuideObj GetGuide(string id) => guideMap[id];

    public bool IsClose(string recordId) => closeID != "" && GuideObj.NumberOf(closeID) >= GuideObj.NumberOf(recordId);

    /// <summary>Opens the steps that depend on one; the empty id opens those that depend on none.</summary>
    public void AddOpenGuide(string id)
    {
        foreach (var step in guideMap.Values.Where(step =>
            step.depend.Split(',').Contains(id) && !IsClose(step.recordId)))
            openDic.TryAdd(step.id, step);
    }

    /// <param name="init">The record is one that was kept, and needn't be kept again.</param>
    public void AddCloseGuide(string recordId, bool init)
    {
        closeID = recordId;
        foreach (var step in openDic.Values.Where(step => step.recordNum == GuideObj.NumberOf(recordId)).ToList())
            openDic.Remove(step.id);
        if (init)
            return;
        waitSendRecordId = recordId;
        PreferenceStore.Current.SetString(RecordKey, recordId);
    }

    /// <summary>Something has happened that a step or a hint may wait for.</summary>
    /// <param name="cb">Runs when the first step that this starts is over; at once without one.</param>
    public void TriggerGuide(string name, string info, StdCallbackFunc? cb = null)
    {
        if (!TaskController.isGuiding)
        {
            cb?.Invoke();
            if (m_taskCtrl != null && GlobalManager.main_actor != null)
                WeakGuideManager.OnTimer(name, info);
            return;
        }
        foreach (var step in openDic.Values.Where(step => Matches(step, name, info))
            .OrderBy(static step => step.order).ToList())
        {
            // An earlier step may have closed it.
            if (IsClose(step.recordId))
                continue;
            if (cb != null)
                (step.callback, cb) = (cb, null);
            GuideActionManager.Run(step);
        }
        cb?.Invoke();
    }

    /// <param name="sendEvent">Lets the steps run that are to follow at once.</param>
    public void CompleteGuideStep(GuideObj guide, bool sendEvent)
    {
        ResumeBattle();
        var callback = guide.callback;
        guide.callback = null;
        callback?.Invoke();
        if (guide.id == "")
            return;
        if (guide.isRecord > 0)
            AddCloseGuide(guide.recordId, false);
        openDic.Remove(guide.id);
        AddOpenGuide(guide.id);
        if (sendEvent)
            TriggerGuide(EnumGuideType.GuideStepComplete, guide.id);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TaskController.isGuiding = false;
    }

    private static bool Matches(GuideObj step, string name, string info)
    {
        if (step.triggerEvent.IndexOf(name) is not (>= 0 and var index))
            return false;
        var expected = step.triggerParam.ElementAtOrDefault(index) ?? "";
        return expected == info || name switch
        {
            EnumGuideType.EnterCity or EnumGuideType.BuildStartUpgrade => expected != "true",
            EnumGuideType.EnterBattle or EnumGuideType.BattleEnd => expected == "null",
            _ => false,
        };
    }
}
