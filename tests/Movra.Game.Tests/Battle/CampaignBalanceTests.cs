/*
 * Checks the difficulty curve of the campaign with teams of growing strength. Each case names
 * levels that the team must win and, except for the strongest team, one that it must lose. Wins
 * builds the team anew for each attempt, plays the level without graphics and reads the result
 * from the battle's report.
 */
namespace Movra.Game.Tests.Battle;

public sealed class CampaignBalanceTests : BattleTest
{
    private const string Team = "H21 H4 H1 H2 H6";

    [Theory]
    [InlineData("H21", 1, 1, 1, "BR1_1 BR1_2 BR1_3 BR1_4", "BR1_10")]
    [InlineData(Team, 1, 1, 1, "BR1_9 BR1_10", "BR2_10")]
    [InlineData(Team, 20, 1, 2, "BR2_10 BR3_3", "BR4_10")]
    [InlineData(Team, 35, 2, 2, "BR3_10 BR4_9", "BR6_10")]
    [InlineData(Team, 60, 4, 1, "BR5_10 BR6_9 BR6_10", null)]
    public void A_teams_strength_decides_which_levels_it_can_win(string ids, int level, int quality, int star,
        string winnableLevels, string? tooHardLevel)
    {
        Assert.All(winnableLevels.Split(' '), id => Assert.True(Wins(id), id));
        // A level counts as too hard only if both seeds are lost. Null skips this check.
        Assert.False(tooHardLevel is not null && Wins(tooHardLevel));
        Assert.Empty(LoggedErrors);

        // Returns whether the team wins at least one of two attempts.
        bool Wins(string id) => Enumerable.Range(1, 2).Any(seed =>
        {
            var heroes = CreateHeroes(ids.Split(' ')).GetSubJsonTree("heros")!;
            foreach (var hero in heroes.Values.OfType<JsonTree>())
            {
                hero.Merge(JsonTree.Create("lv", level, "quality", quality, "star", star));
                // Adds skills to the two from CreateHeroes by level: a hero of level 35 also gets
                // skills 1 and 2, but not 4.
                foreach (var (skill, unlockLevel) in new[] { (1, 11), (2, 21), (4, 41) }.Where(skill =>
                    level >= skill.Item2))
                    hero.SetInt($"skills.{hero.GetString("id")}_{skill}", 1);
            }
            BattleMgr.instance.SetIsNoGraphics(true);
            StartLoading(BattleHelper.InitMainlineAplayerPkData(new JsonTree(), id, heroes),
                BattleHelper.InitLevelPkData(MainlineController.GetLevelCfg(id)!, 1), (uint)seed, 120, null, "arena",
                "battle_forest");
            return PlayToEnd().GetString("result") == "success";
        });
    }
}
