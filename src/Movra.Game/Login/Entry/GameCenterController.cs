namespace Movra.Game;

/// <summary>
/// Reports the lord's level as an achievement. No achievement service is connected, so the level is only logged.
/// </summary>
public class GameCenterController : XActorBehaviour
{
    private bool m_gc_ok;

    /// <summary>
    /// Whether the player asked for the achievements without being signed in to the achievement service.
    /// </summary>
    public bool m_waitShowAchievements { get; private set; }

    public void RefreshAchievements() => SetAchievements("level", Object.GetMainActorController().level);

    public void SetAchievements(string type, int total)
    {
        if (total >= 0)
            Log.Info($"SetAchievements {type} {total}");
    }

    /// <summary>
    /// Called when the player asks for the achievements. Only starts signing in, because no service is connected that
    /// could show them.
    /// </summary>
    public void ShowArchievementUI()
    {
        m_waitShowAchievements = !m_gc_ok;
        if (m_waitShowAchievements)
            LoginGameCenter();
    }

    /// <summary>Only logs the attempt, because no achievement service is connected.</summary>
    public void LoginGameCenter()
    {
        if (DeviceInfo.Current.Platform == "Android" && ResourceManager.serverConfig.GetBool("support_gc"))
            Log.Info("gc login");
    }

    public void userSignedOutEvent()
    {
        Log.Info("userSignedOutEvent");
        m_gc_ok = false;
    }

    /// <summary>Does nothing, because no service for achievements is connected.</summary>
    public void LoadAchievements()
    {
    }

    /// <summary>Does nothing, because no service for achievements is connected.</summary>
    public void ResetAllAchievements()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        RefreshAchievements();
        Object.GetPropController().SetPropertyChangeEventListener("lord.lv", this, _ => RefreshAchievements());
    }
}
