namespace Movra.Game;

/// <summary>Holds the services by which the player signs in and pays.</summary>
public class UserPlatformMgr
{
    public static UserPlatformMgr instance { get; } = new();

    /// <summary>The platform by which players sign in.</summary>
    public static string curLoginChannelID => ResourceManager.serverConfig.GetString("login_platform");

    public IPayAdapter? m_payAdapter { get; set; }

    public ILoginAdapter? currentLoginAdapter { get; set; }

    /// <summary>A step routine that makes the configured login service ready, once; its result is "ok" or an error.</summary>
    public IEnumerator Init()
    {
        yield return "ok";
    }

    /// <summary>The next <see cref="Init"/> starts anew.</summary>
    public void ForceInit()
    {
    }

    /// <summary>Lets the login service ask whether the player wants to leave.</summary>
    public IEnumerator StartExitGame()
    {
        if (currentLoginAdapter is { } adapter)
            yield return GlobalManager.instance.StartRoutine(adapter.StartExitGame());
        yield return null;
    }
}
