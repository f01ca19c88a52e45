namespace Movra.Game;

/// <summary>
/// Base class of the controllers that contain the logic of a feature. They are components of the main actor, the object
/// that represents the signed-in player.
/// </summary>
public abstract class XActorBehaviour : XSmartBehaviour
{
    /// <summary>
    /// Called once when all controllers of a new main actor have started. Override it for initialisation that needs
    /// other controllers.
    /// </summary>
    public virtual void OnLateStart()
    {
    }

    /// <summary>
    /// Starts the controller. Requests that it sends are handled in the background, so that the player doesn't have to
    /// wait for them when signing in.
    /// </summary>
    protected override void RunStart() => ZubBridge.WithBackgroundRequests(OnStart);
}
