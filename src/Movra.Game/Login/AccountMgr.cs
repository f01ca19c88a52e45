namespace Movra.Game;

/// <summary>Signs in outside accounts, to bind them to the player's or to switch to them.</summary>
public class AccountMgr : XSmartBehaviour
{
    public static AccountMgr instance { get; private set; } = null!;

    /// <summary>Who hears of the next sign-in: the login state, or whoever verifies an account.</summary>
    [NotInTemplate]
    public enLoginActionType loginActionType { get; set; }

    /// <summary>The same on each start, and known to this device only.</summary>
    public static string GetDeviceUniqueIdentifier() => DeviceInfo.Current.UniqueId;

    protected override void OnCreated() => instance = this;
}
