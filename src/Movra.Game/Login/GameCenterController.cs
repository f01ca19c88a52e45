namespace Movra.Game;

/// <summary>Follows the lord's level for the device's achievements. No service for them is connected.</summary>
public class GameCenterController : XActorBehaviour
{
    private bool m_gc_ok;
    private bool m_waitShowAchievements;

    public void SetAchievements(string type, int total)
    {
        if (total >= 0)
            Log.Info($"SetAchievements {type} {total}");
    }

    /// <summary>Shows the achievements, once the player is signed in to them.</summary>
    public void ShowArchievementUI()
    {
        m_waitShowAchievements = !m_gc_ok;
        if (m_waitShowAchievements && ResourceManager.serverConfig.GetBool("support_gc") && DeviceInfo.Current.Platform == "Android")
            Log.Info("gc login");
    }

    public void userSignedOutEvent()
    {
        Log.Info("userSignedOutEvent");
        m_gc_ok = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        var player = Object.GetMainActorController()!;
        Object.GetPropController()!.SetPropertyChangeEventListener("level", this, _ => SetAchievements("level", player.level));
        SetAchievements("level", player.level);
    }
}
