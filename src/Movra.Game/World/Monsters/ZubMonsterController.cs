namespace Movra.Game;

/// <summary>The monsters of the world map.</summary>
public class ZubMonsterController : XActorBehaviour
{
    /// <summary>The key of the text that tells of a kind.</summary>
    public static string GetMonsterDesc(int type) => $"monster_story_{type}";
}
