namespace Movra.Game;

/// <summary>The war between servers.</summary>
public partial class CrossWarController : XActorBehaviour
{
    /// <summary>Tells those who show the war to look again.</summary>
    /// <param name="updateTime">Asks the server when the war is.</param>
    public void UpdateCrossWarState(bool updateTime) =>
        Object.GetEventController()?.FireEvent(CommonEventName.UpdateCrossWarUI, JsonTree.Empty);

    /// <summary>Whether the player fights in it.</summary>
    /// <param name="needUpdate">Looks again instead of answering what was found before.</param>
    public bool IsJoinCrossWar(bool needUpdate) => false;

    /// <summary>When all fighters return, in server seconds.</summary>
    public int GetBackTime() => Object.GetPropController()!.GetInt("crossWarView.back_time");

    /// <summary>Asks whether the player wants to return now.</summary>
    public void RequestMoveOutCrossWarKingdom()
    {
    }
}
