namespace Movra.Game;

/// <summary>Runs what a unit does.</summary>
public class BehaviorController : XBattleSmartBehaviour
{
    /// <summary>The unit's row of the table "behavior".</summary>
    public JsonTree behaviorCfg { get; protected set; } = JsonTree.Empty;

    public string currentStateName { get; protected set; } = "";

    /// <summary>Whether other units may take this one as their target.</summary>
    public virtual bool IsTrackable() => true;
}
