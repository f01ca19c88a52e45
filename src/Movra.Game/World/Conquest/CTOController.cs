namespace Movra.Game;

/// <summary>The progress of the island conquest.</summary>
public class CTOController : XActorBehaviour
{
    /// <summary>The level that the player has still to win.</summary>
    public int CurLevel => Object.GetPropController()!.GetInt("cto.level", 1);
}
