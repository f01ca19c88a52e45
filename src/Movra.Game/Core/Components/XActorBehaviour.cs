namespace Movra.Game;

/// <summary>Base of the feature controllers on the main actor.</summary>
public abstract class XActorBehaviour : XSmartBehaviour
{
    /// <summary>Once, when every controller of a new main actor has started: for work that needs the others.</summary>
    public virtual void OnLateStart()
    {
    }

    /// <summary>The player waits for none of what the controllers ask for as he enters.</summary>
    protected override void RunStart() => ZubBridge.WithBackgroundRequests(OnStart);
}
