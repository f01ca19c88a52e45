namespace Movra.Game;

// A step can be lost: its target goes, a request fails, a window comes between. The guide then picks the player up
// again.
public partial class GuideManager
{
    private const float QuietSeconds = 0.6f;
    private const int MaxMisses = 3;

    private double m_quietSince;
    private int m_misses;
    private bool m_isIdleTold;
    private JsonTree? m_waitingHint;

    /// <summary>The player stands in his city, and nothing is asked of him or on its way.</summary>
    private bool IsQuiet =>
        m_taskCtrl != null && GlobalManager.instance.currentState is CtoCityState { isStartOK: true } && UIMain.inCity
            && !GlobalManager.requestMgr.isBusy && GlobalManager.cameraController.CanExcuteNextAction
            && !UIMgr.instance.alreadyShowPanel()
            && !UIMgr.instance.IsUIActive(UIScreenMask.Screen) && !UIMgr.instance.IsUIActive(UITaskReward.Screen);

    /// <summary>
    /// A guide that finds nothing to point at, again and again, lets the player go until the next login.
    /// </summary>
    public void NoteTarget(bool isFound)
    {
        m_misses = isFound ? 0 : m_misses + 1;
        if (m_misses >= MaxMisses)
            TaskController.isGuiding = false;
    }

    /// <summary>
    /// Who claims a reward may be on his way to the next task already: the hint comes once he stands in his city again.
    /// </summary>
    internal void GiveWhenQuiet(JsonTree hint)
    {
        m_waitingHint = hint;
        m_quietSince = Time.Now;
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (!IsQuiet)
            (m_quietSince, m_isIdleTold) = (Time.Now, false);
        else if (Time.Now - m_quietSince < QuietSeconds)
            return;
        else if (TaskController.isGuiding)
        {
            m_quietSince = Time.Now;
            TriggerGuide(EnumGuideType.EnterCity, "false");
        }
        else if (m_waitingHint is { } hint)
        {
            m_waitingHint = null;
            WeakGuideManager.excuteGuide(hint);
        }
        else if (!m_isIdleTold && ArrowManager.arrowObj == null && m_taskCtrl!.m_curTask?.fn != TaskObj.Complete)
        {
            m_isIdleTold = true;
            if (WeakGuideManager.isIdleHintLeft)
                TriggerGuide(EnumGuideType.Idle, "");
            else
                StopSmartUpdate();
        }
    }
}
