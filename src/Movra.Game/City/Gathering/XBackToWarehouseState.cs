namespace Movra.Game;

/// <summary>The city's hero carries his load to the yard, delivers it piece by piece and goes back to work.</summary>
public sealed class XBackToWarehouseState(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl)
{
    /// <summary>Waiting time before the hero leaves, so that the last pieces can reach him.</summary>
    private const float PickUpSeconds = 1;

    private float? m_leaveTime;
    private bool isReach;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        (isReach, m_leaveTime) = (false, GetTime() + PickUpSeconds);
        m_skillAnimCtrl.Play(SkillAnimationController.IdleClip);
        m_behaviorCtrl.SetDefaultState("Idle");
        m_behaviorCtrl.Idle();
    }

    public override void OnSmartUpdate()
    {
        if (InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.ManualMove)
        {
            // The player has started to steer the hero, so he doesn't leave.
            m_skillBehaviorCtrl.Alert();
        }
        else if (ResPileController.NextResource is not { } good)
        {
            InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.AutoCutTree);
            m_skillBehaviorCtrl.Alert();
        }
        else if (isReach)
        {
            ResPileController.Spend(good, Find("wood_collect_pos"), null);
        }
        else if (GetTime() >= m_leaveTime)
        {
            m_leaveTime = null;
            m_behaviorCtrl.AutoMoveToPos(Find("wood_collect_building").GetPosition(), true, () => isReach = true);
        }
    }

    private SceneObject Find(string place) => GlobalManager.instance.FindObject(place) ?? unitObject;
}
