namespace Movra.Game;

/// <summary>Gives access to the texts about monsters.</summary>
public class ZubMonsterController : XActorBehaviour
{
    /// <summary>Returns the key of the text that describes a type of monster.</summary>
    public static string GetMonsterDesc(int type) => $"monster_story_{type}";
}
