namespace Movra.Game;

// Runs guide scripts from start to end. A row of "newbie_guide_type" contains the script's "steps". Each step has
// either a script command as "op", or an "action" as in the table of guide steps.
public partial class GuideManager
{
    public const string CombatGuide = "newbie_combat_guide";

    private JsonTree? m_guideTypeCfg;
    private RoutineHandle? m_runner;

    public enum STATE
    {
        IDLE = 0,
        IN_GUIDE = 1,
        CANCEL = 2,
    }

    public STATE state { get; private set; }

    /// <param name="ps">Values that the commands can insert into widget paths.</param>
    /// <param name="onOver">Called at the end of the script, even if the guide was cancelled.</param>
    public void StartGuide(JsonTree guideTypeCfg, JsonTree ps, StdCallbackFunc? onOver)
    {
        if (state != STATE.IDLE)
            return;
        (state, m_guideTypeCfg) = (STATE.IN_GUIDE, guideTypeCfg);
        m_runner = StartRoutine(RunScript(guideTypeCfg.GetSubJsonTreeList("steps"), ps, onOver));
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
        StopRoutine(m_runner);
        state = STATE.IDLE;
    }

    public void ShowCurrentState()
    {
        Log.Info("state:" + state);
        if (m_guideTypeCfg is not null)
            Log.Info("cfg :" + m_guideTypeCfg);
    }

    /// <summary>
    /// Runs an action that the table of guide steps can contain too, and waits until its dialog or mask has closed for
    /// any reason.
    /// </summary>
    private static IEnumerator RunAction(JsonTree cfg)
    {
        GuideActionManager.Run(new GuideObj("", cfg));
        do
            yield return null;
        while (UIMgr.instance.IsUIActive(UIScreenMask.Screen) || UIMgr.instance.IsUIActive(UIGuideHeroDlg.Screen)
            || UIMgr.instance.IsUIActive(UIGuideDlg.Screen));
    }

    private IEnumerator RunScript(List<JsonTree> steps, JsonTree ps, StdCallbackFunc? onOver)
    {
        for (var next = 0; next < steps.Count && IsInGuide();)
        {
            var cfg = steps[next++];
            if (cfg.GetString("op") == nameof(CheckAndGoto))
            {
                next = CheckAndGoto(cfg, ps) ? cfg.GetInt("goto") : next;
                yield return null;
                continue;
            }
            var command = this.StartStepRoutine<object>(RunCommand(cfg, ps));
            while (!command.isOver && IsInGuide())
                yield return null;
            StopRoutine(command.routineHandle);
        }
        state = STATE.IDLE;
        onOver?.Invoke();
    }

    private IEnumerator RunCommand(JsonTree cfg, JsonTree ps)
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
            nameof(PanCameraToObject) => PanCameraToObject(HeroOf(cfg), cfg),
            nameof(WaitPanCameraToObject) => WaitPanCameraToObject(HeroOf(cfg), cfg),
            nameof(WaitPanCameraToMubi) => WaitPanCameraToMubi(cfg),
            nameof(WaitMoveCamToObject) => WaitMoveCamToObject("FollowObject", cfg),
            nameof(BackToCity) => BackToCity(),
            nameof(ScrollUIWidgetOnView) => ScrollUIWidgetOnView(cfg, ps),
            nameof(ScrollUIOnCenter) => ScrollUIOnCenter(cfg, ps),
            var unknown => Once(_ => Log.Error("guides have no block " + unknown)),
        };

        IEnumerator Once(Action<JsonTree> act)
        {
            act(cfg);
            yield break;
        }
    }
}
