#nullable disable warnings
namespace Movra.Game;

// Creates the units that skills and effects summon.
public abstract partial class AttackController
{
    /// <summary>
    /// Creates a unit whose values are a share of its summoner's. Returns null if the unit can't be created.
    /// </summary>
    public static SceneObject? CreateSummonMonster(SceneObject summoner, JsonTree skill, Vector3 pos, string monsterID)
    {
        if ((ConfigManager.GetConfig("hero", monsterID)
            ?? ConfigManager.GetConfig("monster", monsterID)) is not { } row)
        {
            GlobalManager.LogError("unknown monster id:" + monsterID);
            return null;
        }
        var (properties, combat) = (summoner.GetPropController(), summoner.GetCombatController());
        var share = skill.GetFloat("summon_prop_percent", 0.1f);
        var skills = new JsonTree();
        foreach (var (id, _) in row.GetSubJsonTree("skill", JsonTree.Empty))
            skills[id] = JsonTree.Create("skill_id", id, "level", skill.GetInt("level"), "usable", true);
        var parameters = JsonTree.Create(
            "id", monsterID, "level", properties.GetInt("level"), "camp", combat.camp, "skill", skills,
            "n_cp", Scale(combat.GetNakedCp()), "n_cp_2", Scale(combat.GetNakedCp2()),
            "hp", (share * combat.GetMaxHP()).Rounded(), "is_summon", true, "summoner", summoner,
            "summoner_uid", properties.GetString("uid"),
            "summon_non_trackable", skill.GetInt("summon_non_trackable") == 1);
        var master = GlobalManager.instance.currentBattleState!.GetMasterPlayer(summoner);
        if (ObjectBuilder.instance.CreateXObject(master, parameters, pos, summoner.GetOrientation()) is not { } unit)
            return null;
        unit.Need<SummonMonsterController>().Init(summoner, skill);
        foreach (var id in skill.GetStringList("summon_effect_ids"))
            unit.GetEffectController().AddEffect(summoner, skill, id);
        // Enters the states that all other units entered at the start of the battle.
        var state = skills.IsEmpty ? "Idle" : "Alert";
        unit.GetBehaviorController().GotoState(state);
        unit.Need<SkillBehaviorController>().GotoState(state);
        return unit;

        JsonTree Scale(JsonTree values)
        {
            var scaled = new JsonTree();
            scaled.AddNumberic(values);
            scaled.AddByPercent(share - 1, true);
            return scaled;
        }
    }

    /// <summary>Summons the skill's "summon_monster_id" and adds the new unit to the summoner's formation.</summary>
    public static SceneObject? Summon(SceneObject summoner, JsonTree skill, Vector3 pos)
    {
        if (CreateSummonMonster(summoner, skill, pos, skill.GetString("summon_monster_id")) is not { } unit)
            return null;
        var battle = GlobalManager.instance.currentBattleState!;
        battle.GetMasterPlayer(summoner).GetFormationController().AddHero(unit);
        unit.GetEventController().SetEventListener("die", unit.FindPropController(), battle.OnDie);
        return unit;
    }

    /// <summary>
    /// Summons the skill's monster, if it has one, at the attack's first spot or in the middle of its area.
    /// </summary>
    protected void CreateLandMine()
    {
        if (Skill.GetString("summon_monster_id") == "")
            return;
        var pos = Spots.Count > 0 ? Spots[0] : m_attackCxt.areaCenter;
        DelayCall(Skill.GetFloat("summon_delay"), _ =>
        {
            if (Attacker.IsAlive())
                Summon(Attacker, Skill, pos);
        });
    }
}
