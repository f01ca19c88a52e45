using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>
/// Base class of the battle tests. Starts a battle without units against a copy of the player, and creates heroes for
/// the tests.
/// </summary>
public abstract class TestControllerBase : XActorBehaviour
{
    /// <summary>The id of an AI behaviour with which units do nothing by themselves.</summary>
    public const string m_ai = "2";

    public const string Scene = "battle_forest";

    protected readonly List<SceneObject> m_bHeros = [];
    protected SceneObject? m_aHero;
    protected SceneObject? m_bHero;
    protected SceneObject? m_bPlayer;

    protected static SceneObject aPlayer => GlobalManager.main_actor!;

    protected static SceneObject bPlayer => GlobalManager.instance.currentBattleState!.bPlayer!;

    protected static GridManager Grid => GridManager.instance;

    /// <summary>Creates a copy of the player's actor, with an id and a camp of its own.</summary>
    public static SceneObject CloneMainActor()
    {
        var props = aPlayer.GetPropController().m_jsonTree.Clone();
        props.SetString("uid", BattleLocalUIDGenerator.NextUID());
        props.SetString("name", props.GetString("name") + "_clone");
        return ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, props);
    }

    /// <summary>Returns the heroes of an actor with their calculated properties.</summary>
    public static IEnumerable<JsonTree> GetHeroes(SceneObject actor) => actor.GetPropController()
        .GetSubJsonTree("heroView.had", JsonTree.Empty).Values.OfType<JsonTree>()
        .Select(static hero => HeroController.GetHeroProp(hero));

    public static DamageCalResult DoDamage(SceneObject attacker, SceneObject target, float depth,
        DAMAGE_TYPE damageType,
        JsonTree skillProp) =>
            CombatController.DoDamage(target,
                DamageObject.GetDamageContext(
                    AttackContext.Create(attacker, skillProp)) with { damageType = damageType },
                depth);

    public static void DoHeal(SceneObject healer, SceneObject target, float depth, JsonTree skillProp)
    {
        var context = new HealContext();
        context.Init(healer, skillProp);
        CombatController.DoHeal(target, context, depth);
    }

    public void __Test() => StartRoutine(Test());

    public void InitBPlayer()
    {
        if (m_bPlayer == null)
            m_bPlayer = CloneMainActor();
    }

    public IEnumerator EnterBatteleState()
    {
        InitBPlayer();
        return GlobalManager.instance.StartBattleAsync("test_combat", JsonTree.Create(
            "battle_context", BattleContext.CreateBattleContext(aPlayer, m_bPlayer, BattleContext.TestPk,
                Scene, 0, null)));
    }

    public IEnumerator CreateAHero()
    {
        if (m_aHero.IsNullOrDead())
            yield return CreateUnit(Object, aPlayer, GetHeroes(Object).First(), CellCenter(0, 5), unit =>
                m_aHero = unit);
    }

    public IEnumerator CreateBHero()
    {
        if (m_bHero.IsNullOrDead())
            yield return CreateUnit(Object, bPlayer, GetHeroes(bPlayer).First(), CellCenter(0, 7), unit =>
                m_bHero = unit);
    }

    public IEnumerator CreateBHeros(int count)
    {
        m_bHeros.ForEach(static unit => Destroy(unit));
        m_bHeros.Clear();
        for (var i = 0; i < count; i++)
            yield return CreateUnit(Object, bPlayer, GetHeroes(bPlayer).First(), CellCenter(0, 8 + i), m_bHeros.Add);
    }

    public IEnumerator WaitForNextFrame()
    {
        yield return null;
        yield return Wait.EndOfFrame;
    }

    /// <summary>Logs an error if a check fails. The test continues.</summary>
    protected static void Assert(bool condition, [CallerArgumentExpression(nameof(condition))] string expression = "",
        object? detail = null)
    {
        if (!condition)
            Log.Error($"check failed: {expression} {detail}");
    }

    /// <summary>Returns the centre of the cell at the given offset from the battlefield's reference point.</summary>
    protected static Vector3 CellCenter(int x, int z) =>
        Grid.GetGridCenter(Grid.GetRefPosGX() + x, Grid.GetRefPosGZ() + z);

    /// <param name="master">The actor whose camp the unit belongs to.</param>
    /// <param name="side">The actor whose formation the unit joins.</param>
    protected IEnumerator CreateUnit(SceneObject master, SceneObject side, JsonTree props, Vector3 position,
        Action<SceneObject> onCreated)
    {
        props.SetString("behavior_id", m_ai);
        var facing = Rotations.LookRotation(GlobalManager.GetCampAttackDirection(side), Vector3.UnitY);
        var creation = this.StartStepRoutine<SceneObject>(props.ContainsKey("wave_monster_factor")
            ? ObjectBuilder.instance.CreateMonsterAsync(master, props, position, facing)
            : ObjectBuilder.instance.CreateXObjectAsync(master, props, position, facing));
        yield return creation.routineHandle;
        var unit = creation.Value ?? throw new InvalidOperationException($"{props.GetString("id")} can't be made");
        side.GetFormationController().AddHero(unit);
        onCreated(unit);
    }

    protected override void OnDestroyed()
    {
        Destroy(m_bPlayer);
        base.OnDestroyed();
    }
}
