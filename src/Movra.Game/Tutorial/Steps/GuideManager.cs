namespace Movra.Game;

/// <summary>Guides a new player through the steps of a table until the first island of the conquest is won.</summary>
public partial class GuideManager : XSmartBehaviour
{
    private const string NoRecord = "RecordId_0";

    private readonly Dictionary<string, GuideObj> m_steps = [];
    private readonly Dictionary<string, GuideObj> m_openSteps = [];
    private TaskController? m_taskCtrl;

    /// <summary>
    /// The guide's progress, as the "recordId" of the last closed steps, such as "RecordId_12". Steps with this number
    /// or a lower one count as closed.
    /// </summary>
    [NotInTemplate]
    public string closeID { get; set; } = NoRecord;

    /// <summary>
    /// The "recordId" that the next request reports to the server as the guide's progress; null if there is nothing to
    /// report.
    /// </summary>
    [NotInTemplate]
    public string? waitSendRecordId { get; set; }

    /// <summary>The id of the building to construct in the slot that the player taps next; empty for none.</summary>
    [NotInTemplate]
    public string m_jumpBuildId { get; set; } = "";

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <summary>
    /// The key under which this device saves the guide's progress. It includes the registration time, because players
    /// on different servers can have the same id.
    /// </summary>
    internal static string RecordKey => $"{Store.GetString("lord.uidk")}_{Store.GetInt("reg_time")}_guideRecordId";

    /// <summary>Resumes a battle that a guide step has paused. The city is never paused.</summary>
    public static void ResumeBattle()
    {
        if (GlobalManager.instance.currentBattleState is { name: not "City" } battle)
            battle.Resume();
    }

    /// <summary>
    /// Loads the steps, and continues from the progress saved on this device or on the server, whichever is further.
    /// </summary>
    public void InitGuide()
    {
        state = STATE.IDLE;
        closeID = NoRecord;
        waitSendRecordId = null;
        m_jumpBuildId = "";
        m_missingTargets = 0;
        m_waitingHints.Clear();
        m_taskCtrl = GlobalManager.main_actor!.FindTaskController();
        m_openSteps.Clear();
        m_steps.Clear();
        string[] tables = Store.GetInt("jiemi_game_open") == 1 ? ["guide_3d", "guide_3d_1"] : ["guide_3d"];
        foreach (var (id, row) in tables.SelectMany(static name =>
            (ConfigManager.GetConfig(name) ?? JsonTree.Empty).SubTrees()))
            m_steps[id] = new GuideObj(id, row);

        var (serverRecord, localRecord) =
            (Store.GetString("client_data.task"), PreferenceStore.Current.GetString(RecordKey));
        if (Math.Max(GuideObj.ParseRecordNumber(serverRecord), GuideObj.ParseRecordNumber(localRecord)) > 0)
            AddCloseGuide(GuideObj.ParseRecordNumber(serverRecord) > GuideObj.ParseRecordNumber(localRecord)
                ? serverRecord : localRecord, true);
        AddOpenGuide("");
        foreach (var step in m_steps.Values.Where(step => IsClose(step.recordId)))
            AddOpenGuide(step.id);
        foreach (var step in m_openSteps.Values.Where(static step => step.noInit).ToList())
            m_openSteps.Remove(step.id);
        UpdateGuiding();
    }

    /// <summary>
    /// Updates whether the guide is active. The guide ends when the first island is won or all steps are closed.
    /// </summary>
    public void UpdateGuiding()
    {
        TaskController.isGuiding = Store.GetInt("highAttack.pass") < 1
            && m_steps.Values.Any(step => !IsClose(step.recordId));
        StartSmartUpdate();
    }

    public GuideObj GetGuide(string id) => m_steps[id];

    public bool IsClose(string recordId) =>
        closeID != "" && GuideObj.ParseRecordNumber(closeID) >= GuideObj.ParseRecordNumber(recordId);

    /// <summary>
    /// Opens the steps that depend on the given step. An empty id opens the steps that depend on no other step.
    /// </summary>
    public void AddOpenGuide(string id)
    {
        foreach (var step in m_steps.Values.Where(step =>
            step.depend.Split(',').Contains(id) && !IsClose(step.recordId)))
            m_openSteps.TryAdd(step.id, step);
    }

    /// <param name="init">Whether the record was loaded from saved progress, so that it needn't be saved again.</param>
    public void AddCloseGuide(string recordId, bool init)
    {
        closeID = recordId;
        foreach (var step in m_openSteps.Values.Where(step => step.recordNum == GuideObj.ParseRecordNumber(recordId))
            .ToList())
            m_openSteps.Remove(step.id);
        if (init)
            return;
        waitSendRecordId = recordId;
        PreferenceStore.Current.SetString(RecordKey, recordId);
    }

    /// <summary>Starts the steps or the hint that wait for the given event.</summary>
    /// <param name="cb">Called when the first step that this event starts is completed, or at once if no step
    /// starts.</param>
    public void TriggerGuide(string eventName, string parameter, StdCallbackFunc? cb = null)
    {
        if (!TaskController.isGuiding)
        {
            cb?.Invoke();
            if (m_taskCtrl != null && GlobalManager.main_actor != null)
                WeakGuideManager.OnTimer(eventName, parameter);
            return;
        }
        foreach (var step in m_openSteps.Values.Where(step => Matches(step, eventName, parameter))
            .OrderBy(static step => step.order).ToList())
        {
            // A step that ran earlier in this loop may have closed this one.
            if (IsClose(step.recordId))
                continue;
            if (cb != null)
                (step.callback, cb) = (cb, null);
            GuideActionManager.Run(step);
        }
        cb?.Invoke();
    }

    /// <param name="sendEvent">Whether to start the steps that follow this one.</param>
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
        m_openSteps.Remove(guide.id);
        AddOpenGuide(guide.id);
        if (sendEvent)
            TriggerGuide(EnumGuideType.GuideStepComplete, guide.id);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TaskController.isGuiding = false;
    }

    private static bool Matches(GuideObj step, string eventName, string parameter)
    {
        if (step.triggerEvent.IndexOf(eventName) is not (>= 0 and var index))
            return false;
        var expected = step.triggerParam.ElementAtOrDefault(index) ?? "";
        return expected == parameter || eventName switch
        {
            EnumGuideType.EnterCity or EnumGuideType.BuildStartUpgrade => expected != "true",
            EnumGuideType.EnterBattle or EnumGuideType.BattleEnd => expected == "null",
            _ => false,
        };
    }
}
