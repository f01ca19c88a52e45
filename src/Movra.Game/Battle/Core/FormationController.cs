namespace Movra.Game;

/// <summary>The team of one side of a battle. It sits on the side's actor.</summary>
public class FormationController : XBattleSmartBehaviour
{
    protected readonly List<SceneObject?> m_heros = [];

    public List<SceneObject?> GetHeros() => m_heros;

    /// <summary>Whether a unit fights on this side.</summary>
    public bool IsMyHero(SceneObject hero) => SceneObjectEx.CampOf(hero) == SceneObjectEx.CampOf(Object);
}
