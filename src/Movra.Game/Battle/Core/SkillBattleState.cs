/*
 * Builds both teams from lists of hero ids and lets them fight without automatic active skills.
 * Start stores the ids, and PrepareSides later turns them into level 1 heroes while
 * TeamBattleState loads the scene. Side B gets a fresh, empty actor. After the win animation, the
 * player returns to the previous screen.
 */
namespace Movra.Game;

/// <summary>A small battle that demonstrates the skills of heroes.</summary>
public class SkillBattleState(string name, XSmartBehaviour owner) : TeamBattleState(name, owner)
{
    private const string BehaviorId = "2";
    private const int SkillCount = 5;

    public List<string> Ateam { get; private set; } = [];

    public List<string> Bteam { get; private set; } = [];

    public override bool isNeedRecord => false;

    protected override string LogName => "skill preview";

    protected override string CombatScreen => "SkillPreviewCombatUI";

    /// <summary>Returns a hero at level 1 with all its skills, or an empty tree for an unknown id.</summary>
    public static JsonTree GenerateHeroData(string id)
    {
        if (ConfigManager.GetConfig("hero", id) is not { } row)
            return new JsonTree();
        // Collects the columns "sk1" to "sk5" and skips empty ones. A row with only "sk1" and
        // "sk3" filled gives two skills, both at level 1.
        var skills = new JsonTree();
        for (var i = 1; i <= SkillCount; i++)
            if (row.GetString("sk" + i) is { Length: > 0 } skill)
                skills[skill] = 1;
        return HeroController.GetHeroProp(
            JsonTree.Create("id", id, "star", 1, "lv", 1, "exp", 0, "mi_lv", 1, "skills", skills));
    }

    public static JsonTree GenerateMonsterData(string id)
    {
        var monster = JsonTree.Create("id", id, "level", 1);
        // The prototype has to be set before CalMonsterProp, the same order as for wave monsters
        // in GeneralBattleState.
        monster.prototype = ConfigManager.GetConfig("monster", id);
        ObjectBuilder.instance.CalMonsterProp(monster);
        return monster;
    }

    public override void Start(JsonTree cfg)
    {
        (Ateam, Bteam) = ([.. cfg.GetStringList("a_team")], [.. cfg.GetStringList("b_team")]);
        // Comes after the ids are stored, because it starts the loading that leads to
        // PrepareSides.
        base.Start(cfg);
    }

    public override bool SwitchTeamAutoUseActiveSkill() => false;

    protected override (List<JsonTree> A, List<JsonTree> B) PrepareSides()
    {
        // Replaces side B before StartLoad reads bPlayer, so the units of the second team are
        // created for this new actor.
        SetSides(aPlayer, ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DELETE_ON_LOAD_SCENE, new JsonTree()));
        return (Heroes(Ateam), Heroes(Bteam));

        // Drops unknown ids, for which GenerateHeroData returns an empty tree.
        static List<JsonTree> Heroes(List<string> ids) =>
            [.. ids.Select(GenerateHeroData).Where(static hero => !hero.IsEmpty)];
    }

    protected override void PrepareUnit(BehaviorController behavior, bool isSideA)
    {
        behavior.SetBehaviorID(BehaviorId);
        behavior.SetAutoUseActiveSkill(false);
    }

    protected override void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        base.OnBattleOver(winner, loser);
        // Needs a winner that isn't null, because the winner's formation plays the animation that
        // triggers the return.
        winner!.GetFormationController().PlayWinAnimation(static _ => Game.currentState!.ReturnToLastUI());
    }
}
