namespace Movra.Game.Tests.Resources;

public class PreloadTests : GameTest
{
    public PreloadTests()
    {
        Files.Add("config/skill.json", """
            {"hit":{"skill_type":1,"execute_action_id":"Attack01","execute_fx":{"1":{"id":"slash"}},"target_effect":{"1":{"id":"burn"}}},
             "shout":{"skill_type":1,"sound_id":"roar","heal_fx_id":"glow"},"aura":{"skill_type":4,"execute_action_id":"Idle"},
             "call":{"skill_type":4,"summon_monster_id":"7"}}
            """);
        Files.Add("config/fx.json", """
            {"slash":{"res_path":"fx/slash","sound":"clang","hit_fx":"spark"},"spark":{"res_path":"fx/spark","hit_fx":"slash"},
             "glow":{"material":"gold"},"flame":{"res_path":"fx/flame"}}
            """);
        Files.Add("config/effect.json",
            """{"burn":{"fx_id":"flame","attach_effect_id":["burn","smoke"]},"smoke":{"fx_id_2":["glow"]}}""");
        Files.Add("config/monster.json", """{"7":{"res_path":"wolf","skill":{"hit":{}}}}""");
    }

    [Theory]
    [InlineData("knight", "hit", "knight_s_attack01,fx/slash,clang,fx/spark,fx/flame,gold,knight_s_death")]
    [InlineData("knight", "shout", "roar,gold,knight_s_death")]
    [InlineData("nvzhujue01", "aura", "nvzhujue_s_death")]
    [InlineData("sadanfazhang2", "aura", "")]
    [InlineData("sadanfazhang2", "call", "wolf,wolf_s_attack01,fx/slash,clang,fx/spark,fx/flame,gold")]
    [InlineData("knight", "lost", "knight_s_death")]
    public void Preloading_covers_all_models_effects_and_sounds_of_a_skill(string model, string skill,
        string expectedAssets)
    {
        var preloads = new Dictionary<string, WaitForLoadLevel.enProloadTypes>();
        var unit = JsonTree.Create("res_path", model, "skill", JsonTree.Create(skill, new JsonTree()));

        PreloadController.GetPreLoadSkillFxResources(preloads, unit);

        Assert.Equal(expectedAssets, string.Join(",", preloads.Keys));
    }

    [Fact]
    public void Battle_starts_with_everything_in_the_cache()
    {
        Files.Add("knight.xml", "<object/>");
        var unit = JsonTree.Create("res_path", "knight", "skill", JsonTree.Create("hit", new JsonTree()));

        var routine = Game.StartRoutine(ResourceManager.instance.PreloadAsync([unit], beforeBattlePreload: true));
        Assert.True(ResourceManager.instance.isPreloading || routine.IsDone);
        RunUntilDone(routine);

        Assert.True(ResourceManager.IsAssetCache<Movra.Engine.Assets.Template>("knight"));
        Assert.False(ResourceManager.instance.isPreloading);
    }
}
