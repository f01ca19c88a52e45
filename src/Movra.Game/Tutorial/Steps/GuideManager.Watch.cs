namespace Movra.Game;

// A step can be lost: its target goes, a request fails, a window comes between. The guide then picks the player up again.
public partial class GuideManager
{
    private const float QuietSeconds = 0.6f;
    private const int MostMisses = 3;

    private float m_quietSince;
    private int m_misses;

    /// <summary>The player stands in his city, and nothing is asked of him or on its way.</summary>
    private bool IsQuiet => m_taskCtrl != null && GlobalManager.instance.currentState is CtoCityState { isStartOK: true } && UIMain.inCity
        && !GlobalManager.requestMgr.isBusy && GlobalManager.cameraController.CanExcuteNextAction && !UIMgr.instance.alreadyShowPanel()
        && !UIMgr.instance.IsUIActive(UIScreenMask.Screen) && !UIMgr.instance.IsUIActive(UITaskReward.Screen);

    /// <summary>A guide that finds nothing to point at, again and again, lets the player go until the next login.</summary>
    public void NoteTarget(bool isFound)
    {
        m_misses = isFound ? 0 : m_misses + 1;
        if (m_misses >= MostMisses)
            TaskController.isGuiding = false;
    }

    protected override void SmartUpdate()
    {
        if (!TaskController.isGuiding)
        {
            StopSmartUpdate();
        }
        else if (!IsQuiet)
        {
            m_quietSince = Time.Now;
        }
        else if (Time.Now - m_quietSince >= QuietSeconds)
        {
            m_quietSince = Time.Now;
            TriggerGuide(EnumGuideType.EnterCity, "false");
        }
    }
}
