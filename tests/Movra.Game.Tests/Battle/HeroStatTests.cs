namespace Movra.Game.Tests.Battle;

/// <summary>
/// Checks that every attribute on a hero's page has an effect: raising it must change the course of his fights.
/// </summary>
public sealed class HeroStatTests : BattleTest
{
    /// <summary>Attributes that don't influence damage: hits are never critical, and no defence weakens them.</summary>
    private static readonly string[] s_ignoredAttributes = ["physical_defense", "magical_defense", "critical_attack"];

    [Fact]
    public void Each_listed_attribute_and_each_level_of_a_skill_changes_the_battle()
    {
        var withoutEffect = new List<string>();
        foreach (var id in ConfigManager.Table("hero").GetKeys())
        {
            var (normalFights, listedAttributes) =
                (DescribeFights(CreateHero(id)), HeroController.GetHeroProp(CreateHero(id)).GetSubJsonTree("n_cp")!);
            foreach (var name in listedAttributes.GetKeys().Except(s_ignoredAttributes)
                .Where(static name => PropertyFormatMgr.IsShowProp(name, false)))
            {
                var hero = CreateHero(id);
                hero.GetSubJsonTree("guard_hero_effect")!.AddFloat(name, listedAttributes.GetFloat(name) / 2);
                if (DescribeFights(hero) == normalFights)
                    withoutEffect.Add($"{id}'s {name}");
            }
            foreach (var skill in SkillController.GetSkillsIDs(CreateHero(id)))
            {
                var hero = CreateHero(id);
                hero.SetInt("skills." + skill, 2);
                if (DescribeFights(hero) == normalFights)
                    withoutEffect.Add(skill);
            }
        }
        Assert.True(withoutEffect.Count == 0, "nothing changes with more of " + string.Join(", ", withoutEffect));
        Assert.Empty(LoggedErrors);
    }

    private static JsonTree CreateHero(string id)
    {
        var hero = CreateHeroes(id).GetSubJsonTree("heros." + id)!;
        hero.Merge(JsonTree.Create("lv", 30, "quality", 2, "star", 1, "guard_hero_effect", new JsonTree()));
        for (var skillNumber = 1; skillNumber <= 5; skillNumber++)
            hero.SetInt($"skills.{id}_{skillNumber}", 1);
        return hero;
    }

    /// <summary>
    /// Describes the course of two fights: a long one beside an ally, and a hard one that the hero fights alone.
    /// </summary>
    private string DescribeFights(JsonTree hero) =>
        Fight(8000, [hero, CreateHero("H3")], "H13", "H6", "H10") + Fight(0, [hero], "H13", "H10", "H5");

    /// <param name="health">The health that each unit gets in addition to its own.</param>
    private string Fight(int health, JsonTree[] team, params string[] enemies)
    {
        LoadBattle(CreateSide(team), CreateSide(enemies.Select(CreateHero)));
        var report = PlayToEnd();
        return $"{Battle.tickCount} {report.GetInt("seed_count")} {report.GetJson("replay.combatStat")}";

        JsonTree CreateSide(IEnumerable<JsonTree> heroes)
        {
            var units = new JsonTree();
            foreach (var (unitIndex, hero) in heroes.Index())
            {
                var unit = hero.Clone();
                unit.GetSubJsonTree("guard_hero_effect")!.AddFloat("max_hp", health);
                units[$"{unitIndex}"] = unit;
            }
            return JsonTree.Create("heros", units);
        }
    }
}
