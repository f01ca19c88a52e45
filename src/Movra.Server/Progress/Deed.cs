namespace Movra.Server;

/// <summary>
/// What players do and tasks count. A system names its own in a further part of this class, in its own folder.
/// </summary>
internal static partial class Deed
{
    public const string Login = "login";

    /// <summary>The target is the type of building.</summary>
    public const string Build = "build";

    /// <summary>The target is the technology.</summary>
    public const string Study = "study";

    /// <summary>Soldiers; the target is their id.</summary>
    public const string Train = "train", Heal = "heal";

    /// <summary>The target is their id.</summary>
    public const string Trap = "trap";

    /// <summary>Enemy soldiers.</summary>
    public const string Kill = "kill";

    /// <summary>From the city's buildings; the target is the resource.</summary>
    public const string Collect = "collect";

    /// <summary>Currencies and items that left the player; the target is their id.</summary>
    public const string Spend = "spend";

    /// <summary>Seconds that items took off running work.</summary>
    public const string SpeedUp = "speed_up";

    /// <summary>Diamonds bought for money.</summary>
    public const string Recharge = "recharge";
}
