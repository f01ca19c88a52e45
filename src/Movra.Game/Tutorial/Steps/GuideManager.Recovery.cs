namespace Movra.Game;

// Restarts guide steps that were interrupted, for example because the target disappeared, a request failed or a window
// opened. Also shows hints while the player is idle.
public partial class GuideManager
{
    private const float MinIdleSeconds = 0.6f;
    private const int MaxMissingTargets = 3;

    private double m_idleSince;
    private int m_missingTargets;
    private bool m_isIdleReported;
    private readonly Queue<JsonTree> m_waitingHints = [];

    /// <summary>
    /// Whether the player is in the city and nothing is going on: no open window, request or camera movement.
    /// </summary>
    private bool IsPlayerIdle =>
        m_taskCtrl != null && GlobalManager.instance.currentState is CtoCityState { isStartOK: true } && UIMain.inCity
            && !GlobalManager.requestMgr.isBusy && GlobalManager.cameraController.CanExcuteNextAction
            && !UIMgr.instance.alreadyShowPanel()
            && !UIMgr.instance.IsUIActive(UIScreenMask.Screen) && !UIMgr.instance.IsUIActive(UITaskReward.Screen);

    /// <summary>
    /// Counts how many times in a row a step couldn't find its target. After too many failures, the guide stops until
    /// the next login.
    /// </summary>
    public void CountMissingTargets(bool isFound)
    {
        m_missingTargets = isFound ? 0 : m_missingTargets + 1;
        if (m_missingTargets >= MaxMissingTargets)
            TaskController.isGuiding = false;
    }

    /// <summary>
    /// Shows a hint once the player is idle in the city. An immediate hint would disturb a player who has just claimed
    /// a reward and goes on to the next task.
    /// </summary>
    internal void ShowHintWhenIdle(JsonTree hint)
    {
        m_waitingHints.Enqueue(hint);
        m_idleSince = Time.Now;
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (!IsPlayerIdle)
            (m_idleSince, m_isIdleReported) = (Time.Now, false);
        else if (Time.Now - m_idleSince < MinIdleSeconds)
            return;
        else if (TaskController.isGuiding)
        {
            m_idleSince = Time.Now;
            TriggerGuide(EnumGuideType.EnterCity, "false");
        }
        // Hints also wait while the player taps, is led to a building or has its menu open. The tap that closes the
        // advisor's dialog would close the menu too. If his last dialog is still queued, the next would replace it.
        else if (PointerEvents.Current.IsButtonDown || UIMgr.instance.IsUIActive(UICityMenu.Screen)
            || GlobalManager.cameraController.cityCamera is { isMoving: true }
            || UIShowQueueMgr.instance.FindQueuedArguments(UIGuideDlg.Screen) is not null)
        {
            m_idleSince = Time.Now;
        }
        else if (m_waitingHints.TryDequeue(out var hint))
        {
            WeakGuideManager.excuteGuide(hint);
        }
        else if (!m_isIdleReported && ArrowManager.arrowObj == null && m_taskCtrl!.m_curTask?.fn != TaskObj.Complete)
        {
            m_isIdleReported = true;
            if (WeakGuideManager.isIdleHintLeft)
                TriggerGuide(EnumGuideType.Idle, "");
            else
                StopSmartUpdate();
        }
    }
}
