/*
 * Turns short text scripts into battles for tests of single skills and effects. SetUpDuel must run
 * first: it writes the configuration tables and creates the four units. RunScript then hands each
 * step to RunStep, lets time pass and has DescribeChanges compare each unit with its starting
 * values. A test may call RunScript again to go on with the same battle, and the outcome still
 * counts from the start.
 */
namespace Movra.Game.Tests.Battle;

/// <summary>
/// Base class of tests in which unit A and its ally F behind it face the enemies B and C. A script such as "A hits B"
/// says what happens. The outcome, such as "B 900", lists what has changed: here the health of B. The skill "s" and the
/// effect "e" are under test. The effect "mark" adds 5 attack.
/// </summary>
public abstract class DuelTest() : UnitFieldTest(pkType: 4)
{
    private const string NormalAttackRow = """
        {"id":"cut","skill_type":1,"skill_attr":1,"damage_type":1,"attack_type":"general","execute_action_id":"Attack1","target_type":1,
         "target_count":1,"prepare_action_keep_time":0.4,"execute_depth":[1],"summon_monster_id":"","cd":0}
        """;

    /// <summary>
    /// The order here is the order of the units in an outcome. B stands 1 row and C 2 rows away
    /// from A, which the ranges in the tests rely on.
    /// </summary>
    private static readonly (char Name, bool IsOwn, int Row)[] s_units =
        [('A', true, 4), ('F', true, 3), ('B', false, 5), ('C', false, 6)];

    private readonly Dictionary<char, SceneObject> _units = [];

    protected SceneObject this[char name] => _units[name];

    protected static BattleState CurrentBattle => GlobalManager.instance.currentBattleState!;

    /// <param name="skill">JSON members of the skill "s", each followed by a comma. They replace those of a normal
    /// attack.</param>
    /// <param name="effect">JSON members of the effect "e".</param>
    protected void SetUpDuel(string skill = "", string effect = "")
    {
        var skillRow = JsonTree.Parse(NormalAttackRow)!;
        // Single quotes become double quotes, which rules out apostrophes in values. The closing
        // name member is why each given member needs its comma: 'cd':3, gives
        // {"id":"s","cd":3,"name":"s"}.
        skillRow.Replace(JsonTree.Parse($$"""{"id":"s",{{skill}}"name":"s"}""".Replace("'", "\""))!);
        Files.Add("config/skill.json", $$"""{"cut":{{NormalAttackRow}},"s":{{skillRow}}}""");
        Files.Add("config/effect.json", $$$"""
            {"e":{ {{{effect.Replace("'", "\"")}}} },
             "mark":{"effect_type":"ObjectNumeric","buff_type":1,"numeric_type":"attack","base_value_added":5},
             "half":{"effect_type":"AddSkillNumeric","numeric_type":"attack","unit":2,"base_value_added":0.5},
             "stun":{"effect_type":"Dizzy","keep_time":9}, "flag":{"effect_type":"Flag"}}
            """);
        Files.Add("config/monster.json", """
            {"imp":{"id":"imp","type":"monster","res_path":"models/figure/warrior","behavior_id":"10","formation_row":2}}
            """);
        // An interval of 1000 keeps regular recovery out of the short scripts, where it would show
        // up as a change.
        Files.Add("config/formula.json", """
            {"hp_rage_recover_second":1000,"attack_speed_cd_max":2,"blood_absorb_factor_1":100,"blood_absorb_factor_3":0.5}
            """);
        // Must follow the last added file and precede CreateUnit, or units could be built from
        // tables loaded earlier.
        ConfigManager.UnloadAll();
        foreach (var (name, isOwn, unitRow) in s_units)
        {
            var unitSkills = name == 'A' ? ""","skill":{"s":{"level":2}}""" : "";
            _units[name] = CreateUnit(isOwn, unitRow, $$"""{"monster_type":"common"{{unitSkills}} }""");
        }
        // The skill "s" is then used only when a step asks for it.
        this['A'].GetBehaviorController().SetAutoUseSkill(false);
    }

    /// <summary>
    /// Runs the steps of a script with a short wait after each, and returns how the units have changed.
    /// </summary>
    protected string RunScript(string script)
    {
        foreach (var step in script.Split(", "))
        {
            RunStep(step.Split(' '));
            // Each step costs 0.2 on top of its own time, so "e on B, wait 1" ends 1.4 after it
            // began.
            Run(0.2f);
        }
        return string.Join(", ",
            s_units.Select(unit => (unit.Name, Changes: DescribeChanges(this[unit.Name], unit.Row)))
            .Where(unit => unit.Changes != "").Select(unit => $"{unit.Name} {unit.Changes}"));
    }

    /// <summary>
    /// Each letter of targets names one unit, in that order; an empty string gives no targets. The
    /// attacker must own the skill.
    /// </summary>
    protected AttackContext CreateAttack(char attacker, string skill, string targets = "") =>
        AttackContext.Create(this[attacker], this[attacker].GetCombatController().GetSkillProp(skill)!) with
        {
            targets = [.. targets.Select(name => this[name])], areaCenter = this['C'].GetPosition(),
        };

    private static string DescribeChanges(SceneObject unit, int row)
    {
        // Checked first, because the values below are read only from living units.
        if (unit.IsNullOrDead())
            return "dead";
        var (combat, behavior) = (unit.GetCombatController(), unit.GetBehaviorController());
        var attack = combat.GetCombatProps().GetInt("attack");
        string?[] changes =
        [
            combat.GetHP() != Health ? $"{combat.GetHP()}" : null,
            attack != BaseAttack ? $"attack {attack}" : null,
            combat.GetRage() != 0 ? $"rage {combat.GetRage()}" : null,
            RowOf(unit) != row ? $"row {RowOf(unit)}" : null,
            StateOf(unit) is "Idle" or "Alert" ? null : StateOf(unit),
            behavior.isNoMove ? "rooted" : null, behavior.noMiss ? "sure" : null, behavior.noRestoreHp ? "weary" : null,
            combat.IsForbidSkill(SKILL_ATTRIBUTE.PHYSICAL) || combat.IsForbidSkillType(SKILL_TYPE.GENERAL_SKILL)
                ? "disarmed"
                : null,
        ];
        // Drops the null entries, so an unchanged unit yields an empty text and is left out of the
        // outcome.
        return string.Join(' ', changes.OfType<string>());
    }

    private void RunStep(string[] step)
    {
        // A pattern such as [var target] matches a text of exactly one character, so units are
        // single letters while effect names can have any length.
        switch (step)
        {
            case ["wait", var seconds]:
                Run(float.Parse(seconds, null));
                break;
            // A is the sender whichever unit is affected.
            case [var effect, "on", [var affectedUnit]]:
                EffectBuilder.AddXObjectEffect(this['A'], this[affectedUnit], CreateAttack('A', "s", "B"), effect);
                break;
            case [[var attacker], "hits" or "burns" or "heals", [var target]]:
                var type = step[1] == "hits"
                    ? DAMAGE_TYPE.PHYSICAL_ATTACK : step[1] == "burns"
                        ? DAMAGE_TYPE.MAGICAL_AND_HEAL
                        : DAMAGE_TYPE.HEAL;
                AttackMgr.instance.DoAttack(CreateAttack(attacker, "cut", $"{target}") with { damageType = type });
                break;
            // Attacks the given targets directly, whereas "cast" goes through the combat
            // controller of A.
            case ["s", "at", var targets]:
                AttackMgr.instance.DoAttack(CreateAttack('A', "s", targets));
                break;
            case ["cast"]:
                this['A'].GetCombatController().ForceUseSkill("s");
                break;
            case ["begin"]:
                this['A'].GetCombatController().StartStateSkill();
                break;
            case [[var unit], "has", var hp]:
                this[unit].GetPropController().SetInt("hp", int.Parse(hp, null));
                break;
            case [[var unit], "dies"]:
                this[unit].GetBehaviorController().OnDeath(null);
                break;
            case [[var unit], "evades"]:
                this[unit].FireEvent("dmg_miss", null);
                break;
            case ["corpse"]:
                CurrentBattle.CreateCorpse(this['B'].GetPosition());
                break;
            // A misspelt step fails the test instead of being skipped.
            default:
                throw new ArgumentException(string.Join(' ', step));
        }
    }
}
