namespace Movra.Game;

/// <summary>The war between servers.</summary>
public class CrossWarController : XActorBehaviour
{
    /// <summary>Tells those who show the war to look again.</summary>
    /// <param name="updateTime">Asks the server when the war is.</param>
    public void UpdateCrossWarState(bool updateTime) =>
        Object.GetEventController()?.FireEvent(CommonEventName.UpdateCrossWarUI, JsonTree.Empty);
}
