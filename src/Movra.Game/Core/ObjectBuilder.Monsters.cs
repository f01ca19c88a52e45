namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    private const int MaxSkillLevel = 100;

    /// <summary>Calculates the combat values and skills of a monster from its table row, level and wave.</summary>
    public void CalMonsterProp(JsonTree prop)
    {
        var row = ConfigManager.GetConfig("monster", prop.GetString("id")) ?? JsonTree.Empty;
        var growth = new JsonTree();
        var values = new JsonTree();
        prop.SetSubJsonTree("n_cp", values);
        prop.SetSubJsonTree("n_cp_grow", growth);
        values.AddNumberic(row.GetSubJsonTree("n_cp", JsonTree.Empty)!, keepPositiveInt: true);
        growth.AddNumberic(row.GetSubJsonTree("n_cp_grow", JsonTree.Empty)!, keepPositiveInt: true);
        if (row.GetSubJsonTree("monster_prop_factor") is { } factor)
            growth.mulNumberic(factor);
        if (prop.GetSubJsonTree("wave_monster_factor") is { } waveFactor)
            growth.mulNumberic(waveFactor);
        values.AddNumberic(growth, keepPositiveInt: true);
        if (!row.GetBool("newbie_flag"))
            prop.SetSubJsonTree("skill", CreateSkills(row, prop.GetInt("level")));
    }

    private static JsonTree CreateSkills(JsonTree row, int level)
    {
        var skills = new JsonTree();
        foreach (var (id, _) in row.GetSubJsonTree("skill", JsonTree.Empty)!)
            skills.FastSetSubJsonTree(id, JsonTree.Create(
                "skill_id", id,
                "usable", level >= (ConfigManager.GetConfig("skill", id)?.GetFloat("activate_level") ?? 0),
                "level", Math.Min(MaxSkillLevel, level)));
        return skills;
    }
}
