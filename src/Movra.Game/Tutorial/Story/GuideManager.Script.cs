namespace Movra.Game;

// Runs guide scripts from start to end. A row of "newbie_guide_type" contains the script's "steps". Each step has
// either a script command as "op", or an "action" as in the table of guide steps.
public partial class GuideManager
{
    public const string CombatGuide = "newbie_combat_guide";

    private JsonTree? m_guideTypeCfg;
    private RoutineHandle? m_scriptRoutine;

    public enum STATE
    {
        IDLE = 0,
        IN_GUIDE = 1,
        CANCEL = 2,
    }

    public STATE state { get; private set; }

    /// <param name="parameters">Values that the commands can insert into widget paths.</param>
    /// <param name="onOver">Called at the end of the script, even if the guide was cancelled.</param>
    public void StartGuide(JsonTree guideTypeCfg, JsonTree parameters, StdCallbackFunc? onOver)
    {
        if (state != STATE.IDLE)
            return;
        (state, m_guideTypeCfg) = (STATE.IN_GUIDE, guideTypeCfg);
        m_scriptRoutine = StartRoutine(RunScript(guideTypeCfg.GetSubJsonTreeList("steps"), parameters, onOver));
    }

    public bool IsInGuide() => state == STATE.IN_GUIDE;

    public void CancelGuide() => state = IsInGuide() ? STATE.CANCEL : state;

    public void StopGuide(string guideTypeID)
    {
        if (m_guideTypeCfg?.GetString("id") == guideTypeID)
            CancelGuide();
    }

    public void AskSkipNewbieBattleGuide() => UIMgr.instance.ShowOKCancelMessageBox("s_is_skip_newbie_combat", () =>
    {
        CancelGuide();
        GlobalManager.instance.GotoState("newbieGuide", new JsonTree());
    }, null);

    public override IEnumerator Test()
    {
        StartGuide(ConfigManager.Row("newbie_guide_type", CombatGuide), new JsonTree(), null);
        yield break;
    }

    public void __Test_Stop()
    {
        StopRoutine(m_scriptRoutine);
        state = STATE.IDLE;
    }

    /// <summary>Logs the state of the guide and the row of its last script.</summary>
    public void ShowCurrentState()
    {
        Log.Info("state:" + state);
        if (m_guideTypeCfg is not null)
            Log.Info("cfg :" + m_guideTypeCfg);
    }

    /// <summary>
    /// Runs a step that has an "action", and waits until its dialog or mask has closed for any reason.
    /// </summary>
    private static IEnumerator RunAction(JsonTree cfg)
    {
        GuideActionManager.Run(new GuideObj("", cfg));
        do
            yield return null;
        while (UIMgr.instance.IsUIActive(UIScreenMask.Screen) || UIMgr.instance.IsUIActive(UIGuideHeroDlg.Screen)
            || UIMgr.instance.IsUIActive(UIGuideDlg.Screen));
    }

    private IEnumerator RunScript(List<JsonTree> steps, JsonTree parameters, StdCallbackFunc? onOver)
    {
        for (var next = 0; next < steps.Count && IsInGuide();)
        {
            var cfg = steps[next++];
            if (cfg.GetString("op") == nameof(CheckAndGoto))
            {
                next = CheckAndGoto(cfg, parameters) ? cfg.GetInt("goto") : next;
                yield return null;
                continue;
            }
            var command = this.StartStepRoutine<object>(RunCommand(cfg, parameters));
            while (!command.isOver && IsInGuide())
                yield return null;
            StopRoutine(command.routineHandle);
        }
        state = STATE.IDLE;
        onOver?.Invoke();
    }

    private IEnumerator RunCommand(JsonTree cfg, JsonTree parameters)
    {
        return cfg.GetString("op") switch
        {
            "" => RunAction(cfg),
            nameof(UseSkill) => Once(UseSkill),
            nameof(FillHp) => Once(FillHp),
            nameof(SetActiveSkillCanUse) => Once(SetActiveSkillCanUse),
            nameof(ChangeNcpProp) => Once(ChangeNcpProp),
            nameof(SetTeamAutoUseNormalSkill) => Once(SetTeamAutoUseNormalSkill),
            nameof(MoveCamToFormation) => Once(MoveCamToFormation),
            nameof(PlayAnim) => PlayAnim(cfg),
            nameof(WaitForHerosDie) => WaitForHerosDie(cfg),
            nameof(WaitForTeamDie) => WaitForTeamDie(cfg),
            nameof(WaitSeeAWaveOfMonsters) => WaitSeeAWaveOfMonsters(cfg),
            nameof(WaitForSeeMonster) => WaitForSeeMonster(cfg),
            nameof(PanCameraToObject) => PanCameraToObject(FindHero(cfg), cfg),
            nameof(WaitPanCameraToObject) => WaitPanCameraToObject(FindHero(cfg), cfg),
            nameof(WaitPanCameraToMubi) => WaitPanCameraToMubi(cfg),
            nameof(WaitMoveCamToObject) => WaitMoveCamToObject("FollowObject", cfg),
            nameof(BackToCity) => BackToCity(),
            nameof(ScrollUIWidgetOnView) => ScrollUIWidgetOnView(cfg, parameters),
            nameof(ScrollUIOnCenter) => ScrollUIOnCenter(cfg, parameters),
            var unknown => Once(_ => Log.Error("guides have no block " + unknown)),
        };

        IEnumerator Once(Action<JsonTree> act)
        {
            act(cfg);
            yield break;
        }
    }
}
