/*
 * Decides which class implements an effect, by looking up the "effect_type" text of its parameters
 * in a table of factory delegates. The table's initializer lists the types that have a class of
 * their own, and the static constructor then adds the names in BehaviorTypes, which share one
 * class. CreateEffect reads the table once it has the effect's row and a living master; for a type
 * that is absent it logs an error and returns null. SkillNumericEffect has no entry, because
 * CreateSkillNumberEffect constructs it directly.
 */
namespace Movra.Game;

// Maps each "effect_type" to the constructor of its class.
public static partial class EffectBuilder
{
    /// <summary>
    /// Keys are matched exactly, including case, so they must equal the configured text. A key
    /// needn't resemble its class: "Basic" makes an XObjectEffect and "Thorn" a ReflectAttack. With
    /// this indexer syntax, a repeated key silently replaces the earlier entry. Each call builds a
    /// new instance, and if a constructor throws, CreateEffect logs the exception and returns null.
    /// </summary>
    private static readonly Dictionary<string, Func<JsonTree, XEffect>> s_createFuncs = new()
    {
        ["Basic"] = static p => new XObjectEffect(p),
        ["ObjectNumeric"] = static p => new ObjectNumericEffect(p),
        ["ObjectNumericBaseAttackerEffect"] = static p => new ObjectNumericBaseAttackerEffect(p),
        ["StealNumeric"] = static p => new StealNumericEffect(p),
        ["AddSkillNumeric"] = static p => new AddSkillNumericEffect(p),
        ["ChangeSkillProp"] = static p => new ChangeSkillPropEffect(p),
        ["AddSkillPropNumeric"] = static p => new SkillPropNumberEffect(p),
        ["ZhanShenZhiNu"] = static p => new ZhanShenZhiNuEffect(p),
        ["HouYiExChangeNuHuo"] = static p => new HouYiExChangeNuHuo(p),

        ["Flag"] = static p => new FlagEffect(p),
        ["NoMove"] = static p => new NoMoveEffect(p),
        ["NoMiss"] = static p => new NoMissEffect(p),
        ["NoDmg"] = static p => new NoDmgEffect(p),
        ["NoDirectDmg"] = static p => new NoDirectDmgEffect(p),
        ["NoAutoRestoreHp"] = static p => new NoAutoRestoreHpEffect(p),
        ["CanNotBeHeal"] = static p => new CanNotBeHealEffect(p),
        ["Wudi"] = static p => new WudiEffect(p),
        ["Bati"] = static p => new BatiEffect(p),
        ["ForbidSkill"] = static p => new ForbidSkillEffect(p),
        ["ForbidSkillType"] = static p => new ForbidSkillTypeEffect(p),
        ["Scale"] = static p => new ScaleEffect(p),
        ["Material"] = static p => new MaterialEffect(p),

        ["DamageDecrease"] = static p => new DamageDecreaseEffect(p),
        ["DamagePercentDecrease"] = static p => new DamagePercentDecreaseEffect(p),
        ["DamageMulti"] = static p => new DamageMultiEffect(p),
        ["DamageToHp"] = static p => new DamageToHpEffect(p),
        ["DamageTransfer"] = static p => new DamageTransferEffect(p),
        ["DunJi"] = static p => new DunJiEffect(p),

        ["Composite"] = static p => new CompositeEffect(p),
        ["Condition"] = static p => new ConditionEffect(p),
        ["DoIfHasFlag"] = static p => new DoIfHasFlagEffect(p),
        ["XiangZhan"] = static p => new XiangZhanEffect(p),
        ["WeiHe"] = static p => new WeiHeEffect(p),

        ["Heal"] = static p => new HealEffect(p),
        ["Curse"] = static p => new CurseEffect(p),
        ["Bleed"] = static p => new BleedEffect(p),
        ["CurseSpread"] = static p => new CurseSpreadEffect(p),
        ["XueJi"] = static p => new XueJiEffect(p),

        ["DamageGenerator"] = static p => new DamageGenerateEffect(p),
        ["ColliderDamage"] = static p => new ColliderDamageEffect(p),
        ["HuZhu"] = static p => new HuZhuEffect(p),
        ["MieShi"] = static p => new MieShiEffect(p),
        ["WangShe"] = static p => new WangSheEffect(p),

        ["Thorn"] = static p => new ReflectAttack(p),
        ["MoNengYongDong"] = static p => new MoNengYongDongEffect(p),
        ["Reflect"] = static p => new ReflectDamageEffect(p),
        ["DoWhenBeDamage"] = static p => new DoWhenBeDamageEffect(p),
        ["SuckBlood"] = static p => new SuckBloodEffect(p),
        ["MissTrigger"] = static p => new MissTriggerEffect(p),
        ["QiShiErBian"] = static p => new QiShiErBianEffect(p),

        ["Move"] = static p => new MoveEffect(p),
        ["Teleport"] = static p => new TeleportEffect(p),
        ["TeleportBack"] = static p => new TeleportBackEffect(p),
        ["Vortex"] = static p => new VortexEffect(p),
        ["CastFxToSender"] = static p => new CastFxToSender(p),

        ["Death"] = static p => new DeathEffect(p),
        ["Kill_Percent"] = static p => new KillPercentEffect(p),
        ["Reborn"] = static p => new RebornEffect(p),

        ["ZhouYin"] = static p => new ZhouYinEffect(p),
        ["TakeSoul"] = static p => new TakeSoulEffect(p),
        ["Diyuheiyan"] = static p => new DiyuheiyanEffect(p),
    };

    /// <summary>The effect types that put the affected unit into the behaviour state of the same name.</summary>
    public static readonly IReadOnlyList<string> BehaviorTypes =
    [
        "LeanBack", "LeanBackAndDizzy", "HitBack", "Dizzy", "Bounce", "Frozen", "Charge", "Hidden", "HitFly",
        "Nightmare", "TongXinYiTi", "JingShiYiBang", "CircleMove", "YueLi", "GoAndBackMove", "ShunShenZhuaJi",
        "JumpAndAttack", "JumpToTarget", "BlinkGoBack",
    ];

    /// <summary>
    /// The static field initializers above run before this body, so both the table and the list
    /// exist here.
    /// </summary>
    static EffectBuilder()
    {
        // Add throws on an existing key, so a name that is both here and in the table makes the
        // type initialization fail, and with it every later use of the class.
        foreach (var type in BehaviorTypes)
            s_createFuncs.Add(type, CreateBehaviorEffect);
    }

    /// <summary>
    /// A view of the table's keys, not a copy. It includes the behaviour names, because the static
    /// constructor runs before the first access.
    /// </summary>
    public static IReadOnlyCollection<string> Types => s_createFuncs.Keys;

    /// <summary>
    /// The names in BehaviorTypes share this method and it isn't told which one was looked up, so
    /// only the context distinguishes "Dizzy" from "Frozen".
    /// </summary>
    private static XEffect CreateBehaviorEffect(JsonTree context) => new BehavoirEffect(context);
}
