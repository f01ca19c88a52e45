namespace Movra.Game;

/// <summary>
/// State in which the city's hero carries his load to the storage place, delivers it piece by piece and goes back to
/// work.
/// </summary>
public sealed class XBackToWarehouseState(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl)
{
    /// <summary>Seconds before the hero sets off, so that pieces still in the air can reach him.</summary>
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
            // Stop delivering, because the player has started to steer the hero.
            m_skillBehaviorCtrl.Alert();
        }
        else if (ResPileController.NextResource is not { } resource)
        {
            InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.AutoCutTree);
            m_skillBehaviorCtrl.Alert();
        }
        else if (isReach)
        {
            ResPileController.Spend(resource, Find("wood_collect_pos"), null);
        }
        else if (GetTime() >= m_leaveTime)
        {
            m_leaveTime = null;
            m_behaviorCtrl.AutoMoveToPos(Find("wood_collect_building").GetPosition(), true, () => isReach = true);
        }
    }

    private SceneObject Find(string objectName) => GlobalManager.instance.FindObject(objectName) ?? unitObject;
}
