namespace Movra.Game;

/// <summary>Runs what a unit does.</summary>
public class BehaviorController : XBattleSmartBehaviour
{
    /// <summary>The unit's row of the table "behavior".</summary>
    public JsonTree behaviorCfg { get; protected set; } = JsonTree.Empty;

    public string currentStateName { get; protected set; } = "";

    /// <summary>Whether other units may take this one as their target.</summary>
    public virtual bool IsTrackable() => true;

    public IState? currentState => null;

    public SceneObject? refTarget => null;

    public bool isNoMove => false;

    public bool isAutoUseActiveSkill => false;

    public bool GotoState(string name, JsonTree? cfg) => false;

    public void Think()
    {
    }

    public void MoveTo(Vector3 pos, bool pathfinding, StdCallbackFunc? cb)
    {
    }

    public void SetAutoUseActiveSkill(bool b)
    {
    }

    public void SetNoAutoRestoreHp(bool b)
    {
    }

    public void SetBehaviorID(string id)
    {
    }

    public void RefreshEnemy(bool isForce)
    {
    }
}

public class XDeathState(string name) : IState(name)
{
    public bool isWaitForReborn => false;
}
