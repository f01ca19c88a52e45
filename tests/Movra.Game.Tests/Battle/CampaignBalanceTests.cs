namespace Movra.Game.Tests.Battle;

public sealed class CampaignBalanceTests : BattleTest
{
    private const string Team = "H21 H4 H1 H2 H6";

    [Theory]
    [InlineData("H21", 1, 1, 1, 3, 8)]
    [InlineData(Team, 1, 1, 1, 8, 19)]
    [InlineData(Team, 20, 1, 2, 20, 35)]
    [InlineData(Team, 35, 2, 2, 35, 52)]
    [InlineData(Team, 50, 3, 2, 60, 60)]
    public void A_team_comes_as_far_as_its_growth_should_carry_it(string ids, int level, int quality, int star, int least, int most)
    {
        var won = 0;
        while (won < 60 && Wins(MainlineController.GetBarrierIdBySort(won + 1)))
            won++;
        Assert.InRange(won, least, most);
        Assert.Empty(Errors);

        // Whoever loses tries once more.
        bool Wins(string id) => Enumerable.Range(1, 2).Any(seed =>
        {
            var heroes = Heroes(ids.Split(' ')).GetSubJsonTree("heros")!;
            foreach (var hero in heroes.Values.OfType<JsonTree>())
            {
                hero.Merge(JsonTree.Create("lv", level, "quality", quality, "star", star));
                foreach (var (skill, from) in new[] { (1, 11), (2, 21), (4, 41) }.Where(skill => level >= skill.Item2))
                    hero.SetInt($"skills.{hero.GetString("id")}_{skill}", 1);
            }
            BattleMgr.instance.SetIsNoGraphics(true);
            Enter(BattleHelper.InitMainlineAplayerPkData(new JsonTree(), id, heroes),
                BattleHelper.InitLevelPkData(MainlineController.GetLevelCfg(id)!, 1), (uint)seed, 120, null, "arena", "battle_forest");
            return Finish().GetString("result") == "success";
        });
    }
}
