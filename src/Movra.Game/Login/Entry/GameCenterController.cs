namespace Movra.Game;

/// <summary>
/// Follows the lord's level for the device's achievements. No service for them is connected, so it only logs.
/// </summary>
public class GameCenterController : XActorBehaviour
{
    private bool m_gc_ok;

    /// <summary>The player asked for the achievements before he was signed in to them.</summary>
    public bool m_waitShowAchievements { get; private set; }

    public void RefreshAchievements() => SetAchievements("level", Object.GetMainActorController().level);

    public void SetAchievements(string type, int total)
    {
        if (total >= 0)
            Log.Info($"SetAchievements {type} {total}");
    }

    /// <summary>Shows the achievements, once the player is signed in to them.</summary>
    public void ShowArchievementUI()
    {
        m_waitShowAchievements = !m_gc_ok;
        if (m_waitShowAchievements)
            LoginGameCenter();
    }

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

    /// <summary>Without a service there are none to load.</summary>
    public void LoadAchievements()
    {
    }

    /// <summary>Without a service there are none to reset.</summary>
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
