namespace Movra.Game;

/// <summary>Base class of the controllers that hold the logic of a feature. They are on the main actor.</summary>
public abstract class XActorBehaviour : XSmartBehaviour
{
    /// <summary>
    /// Called once, when all controllers of a new main actor have started, for work that needs the other controllers.
    /// </summary>
    public virtual void OnLateStart()
    {
    }

    /// <summary>
    /// Starts the controller. Its requests are sent in the background, so that the player doesn't wait for them when
    /// signing in.
    /// </summary>
    protected override void RunStart() => ZubBridge.WithBackgroundRequests(OnStart);
}
