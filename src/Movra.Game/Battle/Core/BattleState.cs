namespace Movra.Game;

/// <summary>A state in which two sides fight. Side A is the player's.</summary>
public abstract partial class BattleState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    private readonly Dictionary<string, JsonTree> m_heroPropList = [];

    public BATTLE_STATE battleState { get; protected set; }

    public SceneObject? aPlayer { get; protected set; }

    public SceneObject? bPlayer { get; protected set; }

    public FormationController? aPlayerFormation { get; protected set; }

    public FormationController? bPlayerFormation { get; protected set; }

    /// <summary>What the units of side A carry as their "camp".</summary>
    public string aPlayerCamp => aPlayer == null ? "" : SceneObjectEx.CampOf(aPlayer);

    /// <summary>Notes the properties of a unit by its uid. The first ones stay.</summary>
    public void AddHeroProp(JsonTree ps) => m_heroPropList.TryAdd(ps.GetString("uid"), ps);

    public List<SceneObject?> GetEnemyHeroList(SceneObject unit) =>
        (SceneObjectEx.CampOf(unit) == aPlayerCamp ? bPlayerFormation : aPlayerFormation)?.GetHeros() ?? [];

    /// <summary>The nearest enemy that a unit may take as its target, at any distance.</summary>
    public SceneObject? FindEnemy(SceneObject unit)
    {
        SceneObject? nearest = null;
        var least = float.MaxValue;
        foreach (var enemy in GetEnemyHeroList(unit))
        {
            if (!enemy.IsTrackable())
                continue;
            var distance = Vector3.DistanceSquared(unit.GetPosition(), enemy!.GetPosition());
            if (distance < least)
                (nearest, least) = (enemy, distance);
        }
        return nearest;
    }
}
