namespace Movra.Game.Tests.Battle;

/// <summary>What a hero's page lists has to count: the same fights take another course with more of it.</summary>
public sealed class HeroStatTests : BattleTest
{
    /// <summary>They describe his arms; no blow depends on them, at most the choice of a target.</summary>
    private static readonly string[] s_descriptive = ["physical_defense", "magical_defense", "critical_attack"];

    [Fact]
    public void Each_listed_attribute_and_each_level_of_a_skill_changes_the_battle()
    {
        var idle = new List<string>();
        foreach (var id in ConfigManager.Table("hero").GetKeys())
        {
            var (usual, listed) = (Course(Grown(id)), HeroController.GetHeroProp(Grown(id)).GetSubJsonTree("n_cp")!);
            foreach (var name in listed.GetKeys().Except(s_descriptive)
                .Where(static name => PropertyFormatMgr.IsShowProp(name, false)))
            {
                var hero = Grown(id);
                hero.GetSubJsonTree("guard_hero_effect")!.AddFloat(name, listed.GetFloat(name) / 2);
                if (Course(hero) == usual)
                    idle.Add($"{id}'s {name}");
            }
            foreach (var skill in SkillController.GetSkillsIDs(Grown(id)))
            {
                var hero = Grown(id);
                hero.SetInt("skills." + skill, 2);
                if (Course(hero) == usual)
                    idle.Add(skill);
            }
        }
        Assert.True(idle.Count == 0, "nothing changes with more of " + string.Join(", ", idle));
        Assert.Empty(Errors);
    }

    private static JsonTree Grown(string id)
    {
        var hero = Heroes(id).GetSubJsonTree("heros." + id)!;
        hero.Merge(JsonTree.Create("lv", 30, "quality", 2, "star", 1, "guard_hero_effect", new JsonTree()));
        for (var place = 1; place <= 5; place++)
            hero.SetInt($"skills.{id}_{place}", 1);
        return hero;
    }

    /// <summary>How he fares in a long fight beside a friend, and in a hard one, where every blow is for him.</summary>
    private string Course(JsonTree hero) =>
        Fight(8000, [hero, Grown("H3")], "H13", "H6", "H10") + Fight(0, [hero], "H13", "H10", "H5");

    /// <param name="health">What each of them has more than by himself.</param>
    private string Fight(int health, JsonTree[] team, params string[] enemies)
    {
        Begin(Side(team), Side(enemies.Select(Grown)));
        var end = Finish();
        return $"{Battle.tickCount} {end.GetInt("seed_count")} {end.GetJson("replay.combatStat")}";

        JsonTree Side(IEnumerable<JsonTree> heroes)
        {
            var units = new JsonTree();
            foreach (var (place, hero) in heroes.Index())
            {
                var unit = hero.Clone();
                unit.GetSubJsonTree("guard_hero_effect")!.AddFloat("max_hp", health);
                units[$"{place}"] = unit;
            }
            return JsonTree.Create("heros", units);
        }
    }
}
