namespace Movra.Server;

/// <summary>
/// The names of the deeds that tasks and events count. This class has a part in the folder of each system that adds
/// deeds.
/// </summary>
internal static partial class Deed
{
    public const string Login = "login";

    /// <summary>Constructing or upgrading a building; the target is its type.</summary>
    public const string Build = "build";

    /// <summary>Researching a level of a technology; the target is the technology.</summary>
    public const string Research = "study";

    /// <summary>Training or healing soldiers; the target is their id.</summary>
    public const string Train = "train", Heal = "heal";

    /// <summary>Making traps; the target is their id.</summary>
    public const string Trap = "trap";

    /// <summary>Killing enemy soldiers.</summary>
    public const string Kill = "kill";

    /// <summary>Collecting resources from the city's buildings; the target is the resource.</summary>
    public const string Collect = "collect";

    /// <summary>Spending currencies and items; the target is their id.</summary>
    public const string Spend = "spend";

    /// <summary>Using speed-up items; the amount is the sum of the items' seconds.</summary>
    public const string SpeedUp = "speed_up";

    /// <summary>Buying diamonds for money.</summary>
    public const string Recharge = "recharge";
}
