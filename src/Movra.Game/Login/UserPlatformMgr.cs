namespace Movra.Game;

/// <summary>Holds the services by which the player signs in and pays.</summary>
public class UserPlatformMgr
{
    public static UserPlatformMgr instance { get; } = new();

    public IPayAdapter? m_payAdapter { get; set; }
}
