namespace Movra.Game;

/// <summary>
/// A battle of the campaign. A boss may be shown before the fight, and is announced when the player's team comes near.
/// </summary>
public class CampaignBattleState(string name, XSmartBehaviour owner) : GeneralBattleState(name, owner)
{
    private const float BossCheckInterval = 0.3f;

    private SceneObject? m_bossShowMonster;
    private SceneObject? m_boss;
    private float m_bossAppearPromptNextCheckTime;

    public override void LateStart()
    {
        m_bossShowMonster = BattleMgr.instance.isNoGraphics ? null
            : bPlayerFormation?.FirstOrDefault(static unit => unit.GetPropController().GetString("timeline") != "");
        if (m_bossShowMonster != null)
            BossShow(m_bossShowMonster);
        else
            base.LateStart();
    }

    public override void OnRenderFrameUpdate()
    {
        if (m_bossShowMonster == null)
        {
            base.OnRenderFrameUpdate();
            return;
        }
        for (var remainingSteps = BattleTimeMgr.instance.GetNeedUpdateTimes(); remainingSteps > 0
            && m_bossShowMonster != null; remainingSteps--)
        {
            var animation = m_bossShowMonster.GetAnimationController();
            animation.ManualUpdate();
            animation.ManualLateUpdate();
            BattleTimeMgr.instance.ManualUpdate();
        }
    }

    public override void End()
    {
        base.End();
        m_bossShowMonster = m_boss = null;
    }

    protected override void PrepareUnit(BehaviorController behavior, bool isSideA)
    {
        behavior.SetNoAutoRestoreHp(true);
        if (!isSideA)
            behavior.SetAutoUseActiveSkill(true);
    }

    protected override void OnFightStarted()
    {
        base.OnFightStarted();
        m_bossAppearPromptNextCheckTime = 0;
        m_boss = BattleMgr.instance.isNoGraphics ? null
            : bPlayerFormation?.FirstOrDefault(static unit =>
                unit.GetPropController().GetString("monster_type") == "boss");
    }

    /// <summary>
    /// Restores the player's setting for automatic rage skills and records it for replays. Battles without graphics
    /// always use rage skills automatically.
    /// </summary>
    protected override void ResumeAuotBattleSetting(string type)
    {
        base.ResumeAuotBattleSetting(type);
        if (context!.userInput is null)
            BattleMgr.instance.battleUserInputMgr.SetAutoUseActiveSkill(
                BattleTimeMgr.instance.frameCount, BattleMgr.instance.isNoGraphics || IsTeamAutoUseActiveSkill());
    }

    protected override void OnStep()
    {
        if (m_boss == null || GetTime() < m_bossAppearPromptNextCheckTime)
            return;
        m_bossAppearPromptNextCheckTime = GetTime() + BossCheckInterval;
        if (aPlayerFormation!.GetFrontHero() is not { } front
            || GridManager.instance.GetGridZDistance(m_boss.GetPosition(), front.GetPosition())
                > ConfigManager.misc.GetInt("boss_appear_prompt_dict"))
            return;
        m_boss = null;
        UIMgr.instance.ShowUI("BossAppearPromptUI");
    }

    private void BossShow(SceneObject boss)
    {
        aPlayerFormation?.GotoState("Idle");
        bPlayerFormation?.GotoState("Idle");
        Time.Scale = 1;
        var props = boss.GetPropController();
        var clip = props.GetString("timeline_animation");
        var animation = boss.GetAnimationController();
        animation.Play(clip, false,
            JsonTree.Create("sound", $"{props.GetString("res_path")}_s_{clip.ToLowerInvariant()}"));
        animation.PlayQueue("Idle");
        UIMgr.instance.CloseAllUI();
        GlobalManager.cameraController.GotoState("BossShow", JsonTree.Create(
            "cb", (CsCallbackFunc)OnBossShown, "timelineName", props.GetString("timeline"), "boss", boss));
    }

    private void OnBossShown(XEvent e)
    {
        if (CameraRowIds.Count == 2)
            CameraRowIds[0] = CameraRowIds[1];
        m_bossShowMonster = null;
        BattleTimeMgr.instance.Init();
        base.LateStart();
    }
}
