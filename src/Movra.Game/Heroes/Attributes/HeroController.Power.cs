namespace Movra.Game;

// Calculates the combat power of heroes. The server uses the same rule and sends the result with each hero.
public partial class HeroController
{
    private static readonly string[] s_lineUpPaths = ["heroView.arenaHad.", "heroView.ancientArenaHad.",
        "heroView.defenceHad."];

    /// <summary>Returns the power that a set of attributes gives a hero of the given level.</summary>
    public static int GetHeroSword(JsonTree hero_n_cp, int lv) =>
        (int)MathF.Round(CalculatePower(hero_n_cp, hero_n_cp.GetKeys(), lv));

    /// <summary>Returns a hero's power without skills and titles.</summary>
    public static int GetHeroSword(JsonTree hero) => GetHeroSword(
        hero.GetSubJsonTree("n_cp") ?? GetHeroProp(hero).GetSubJsonTree("n_cp")!,
        hero.GetInt("lv") is not 0 and var lv ? lv : hero.GetInt("level"));

    /// <summary>Returns a hero's power including its skills and the bonuses of a title.</summary>
    public static int GetCombatPower(JsonTree hero, JsonTree? titleCp)
    {
        var complete = GetHeroCompleteNcp(hero, titleCp);
        if (complete.IsEmpty)
            return 0;
        var names = complete.GetKeys();
        PropertyFormatMgr.SortPropNameList(names);
        var skills = 0f;
        foreach (var skill in hero.GetSubJsonTreeList("skill"))
            if (skill.GetBool("usable"))
                skills += ConfigManager.GetConfig("skill_levelup", skill.GetInt("level"))?.GetFloat("level2power") ?? 0;
        return (int)MathF.Round(CalculatePower(complete, names, hero.GetInt("level")) + skills);
    }

    /// <summary>Returns the power that the server has calculated for the hero.</summary>
    public static int GetCombatPower(JsonTree hero) => hero.GetInt("fsword");

    public static int GetTeamCombatPower(List<JsonTree> hero_list, string? title_id = null) =>
        hero_list.Sum(GetCombatPower);

    /// <param name="prop">The monster's "id" and "level", and optionally "wave_monster_factor".</param>
    public static int GetMonsterCombatPower(JsonTree prop)
    {
        var monster = JsonTree.Create(
            "level", prop.GetInt("level"), "id", prop.GetString("id"),
            "wave_monster_factor", prop.GetObject("wave_monster_factor"));
        ObjectBuilder.instance.CalMonsterProp(monster);
        return GetCombatPower(monster, null);
    }

    public static int GetMonstersCombatPower(List<JsonTree> hero_list) => hero_list.Sum(GetMonsterCombatPower);

    public int GetAllHeroCombatPower() => this.Sum(GetCombatPower);

    /// <summary>Stores a hero's power, also in the line-ups that contain the hero.</summary>
    public void SetHeroSword(string heroIdu, int sword)
    {
        var changes = new JsonTree();
        SetHeroSwordToJsonTree(heroIdu, sword, changes);
        Store.UpdatePropertySet(changes);
    }

    private static float CalculatePower(JsonTree props, List<string> names, int level)
    {
        var rules = ConfigManager.GetConfig("property_desc") ?? JsonTree.Empty;
        var attack = props.GetFloat("attack") * rules.GetFloat("attack.combat_power_conversion");
        var sum = 0f;
        foreach (var name in names)
        {
            if (rules.GetSubJsonTree(name) is not { } rule)
                continue;
            var powerRule = new PowerRule(
                rule.GetInt("formula"), rule.GetFloat("combat_power_conversion"), rule.GetFloat("combat_power_unit"),
                rule.GetFloat("factor"));
            sum += powerRule.CalculatePower(name, props.GetFloat(name), attack, level, DamageObject.Rates);
        }
        return sum;
    }

    private void SetHeroSwordToJsonTree(string heroIdu, int sword, JsonTree changes)
    {
        changes[PathOf(heroIdu, "sword")] = sword;
        changes[PathOf(heroIdu, "fsword")] = sword;
        foreach (var lineUp in s_lineUpPaths)
            if (Store.GetSubJsonTree(lineUp + heroIdu) is not null)
                changes[$"{lineUp}{heroIdu}.fsword"] = sword;
    }
}
