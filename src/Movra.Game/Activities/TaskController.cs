namespace Movra.Game;

/// <summary>Tasks and achievements.</summary>
public class TaskController : XActorBehaviour
{
    /// <summary>True while a guide leads the player; the back key rests then.</summary>
    public static bool isGuiding { get; set; }
}
