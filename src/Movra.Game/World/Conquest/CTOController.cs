namespace Movra.Game;

/// <summary>The progress of the island conquest.</summary>
public class CTOController : XActorBehaviour
{
    /// <summary>The level that the player has still to win.</summary>
    public int CurLevel => PassLevel + 1;

    /// <summary>How many levels the player has won.</summary>
    public int PassLevel => Object.GetPropController()!.GetInt("highAttack.pass");

    /// <summary>The islands have no battles yet.</summary>
    public void EnterScene() => UIMgr.instance.ShowMessage("word_funnOpen");
}
