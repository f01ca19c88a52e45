namespace Movra.Game.Tests.Battle;

/// <summary>Uses every skill in the game's own tables, and checks how skills are unlocked and described.</summary>
public class HeroSkillTests : UnitFieldTest
{
    public HeroSkillTests()
    {
        foreach (var table in new[] { "skill", "formula", "monster" })
            Files.Remove($"config/{table}.json");
        ConfigManager.UnloadAll();
    }

    [Fact]
    public void Every_skill_can_be_cast_and_ends()
    {
        Assert.All(ConfigManager.Table("skill").Keys, id =>
        {
            var data =
                $$$"""{"monster_type":"common","n_cp":{"max_hp":100000},"skill":null,"skills":{"{{{id}}}":3} }""";
            SceneObject[] units = [CreateUnit(true, 4, data), CreateUnit(true, 3, data), CreateUnit(false, 5, data)];
            var combat = units[0].GetCombatController();
            units[0].GetBehaviorController().SetAutoUseSkill(false);
            combat.StartStateSkill();
            if (combat.GetSkillObject(id) is ActionSkillObject skill)
            {
                Assert.NotNull(combat.ForceUseSkill(id));
                Run(10, () => skill.state == SkillObject.STATE.IDLE);
                Assert.Equal(SkillObject.STATE.IDLE, skill.state);
            }
            Run(0.3f);
            foreach (var side in new[] { Game.currentBattleState!.aPlayerFormation!,
                Game.currentBattleState.bPlayerFormation! })
                side.m_heros.ToList().ForEach(unit => unit!.GetBehaviorController().OnDeath(null));
            Run(4, () => Array.TrueForAll(units, unit => unit == null));
        });
        Assert.Empty(LoggedErrors);
    }

    [Fact]
    public void Skills_report_their_levels_and_values()
    {
        Assert.Equal((0, 1, 2), (GetSkillLevel(10), GetSkillLevel(11), GetSkillLevel(60)));
        Assert.Equal(
            (51, 0), (SkillController.GetSkillLvUnLockNeedHeroLv("H1_1", 2),
                SkillController.GetSkillLvUnLockNeedHeroLv("H1_1", 4)));
        var skill = SkillController.GetSkillProp(
            JsonTree.Parse("""{"type":"hero","level":50,"skills":{"H1_2":2}}""")!, "H1_2");
        Assert.Equal("12.00% 110 ", TagParser.instance.ParseSkillDesc(skill, "{dmg_might} %dmg_swiftness% {other}"));

        static int GetSkillLevel(int heroLevel) => SkillController.getSkillUnlockLvById("H1", heroLevel, "H1_1");
    }
}
