namespace Movra.Game;

/// <summary>The player's skills.</summary>
public class SkillController : XActorBehaviour
{
    /// <summary>Lets two teams of heroes fight to show their skills.</summary>
    public void OnStartCombat(List<string> heroes, List<string> enemies)
    {
    }
}
