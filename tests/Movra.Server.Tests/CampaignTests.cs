/*
 * Plays campaign levels through the server's actions and checks which levels are open, what fights
 * and waiting bring in, and which formation is remembered. A fight takes two requests,
 * attackPreInfo with the team and attack1 with the result, which the Fight helper sends in this
 * order. Idle rewards depend on the game's clock, so those tests move it with Advance between
 * collections. Each test starts a game of its own and shares nothing but the constant team.
 */
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class CampaignTests
{
    private const string HeroTeam = """{"0":{"heroidu":"H21","hero_pos":0}}""";

    [Fact]
    public async Task Campaign_levels_are_won_in_order_and_each_fight_is_rewarded_once()
    {
        await using var game = await TestGame.Start();
        Assert.Equal(
            "copy_notOpen",
            await game.CallForCode("AttackAction.attackPreInfo", ("index", "BR1_2"), ("form_json", HeroTeam)));
        Assert.Equal(
            "copy_notOpen",
            await game.CallForCode("AttackAction.attackPreInfo", ("index", "BRE1_1"), ("form_json", HeroTeam)));
        await game.CallForCode("AttackAction.attackPreInfo", ("index", "BR1_1"),
            ("form_json", HeroTeam.Replace("H21", "H3")));
        // A lost fight brings no items but leaves the level open, so the win that follows still
        // earns the first reward.
        Assert.Empty((await Fight(game, "BR1_1", winner: 2)).At("item_list").Members());
        Assert.Equal(3, (await Fight(game, "BR1_1")).Int("item_list.BS1"));
        await game.CallForCode("AttackAction.attack1", ("index", "BR1_1"), ("attack_json", """{"winner":1}"""));

        var repeatedFight = await Fight(game, "BR1_1");
        Assert.Equal((0, 114), (repeatedFight.Int("item_list.BS1"), repeatedFight.Int("stamina")));
        // A rush needs an earlier win on the same level. After that win, three rushes are still
        // refused on the same day, but the same request succeeds 24 hours later and returns one
        // list entry per rush.
        Assert.Equal(
            "level_win_first", await game.CallForCode("AttackAction.rushDungeon", ("index", "BRE1_1"), ("times", 1)));
        await Fight(game, "BRE1_1");
        Assert.Equal(
            "msg_code_812", await game.CallForCode("AttackAction.rushDungeon", ("index", "BRE1_1"), ("times", 3)));
        game.Advance(24 * 3600);
        Assert.Equal(3,
            (await game.CallOk("AttackAction.rushDungeon", ("index", "BRE1_1"),
                ("times", 3)))["item_list"]!.AsArray().Count);

        // Starts at 2 because BR1_1 is already won. The order matters, as a level opens only after
        // the one before it.
        for (var level = 2; level <= 10; level++)
            await Fight(game, $"BR1_{level}");
        await game.CallOk("AttackAction.getBossReward", ("index", "BR1_10"));
        await game.CallForCode("AttackAction.getBossReward", ("index", "BR1_10"));
        Assert.Equal("CP2", (await game.CallOk("AttackAction.updateChapterFlag")).Text("chapter"));
        // The chapter is now CP2, yet its first level is still refused to this player.
        Assert.Equal(
            "copy_notOpen",
            await game.CallForCode("AttackAction.attackPreInfo", ("index", "BR2_1"), ("form_json", HeroTeam)));
    }

    [Fact]
    public async Task Idle_rewards_depend_on_the_campaign_level_and_stop_after_half_a_day()
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"M_TIME":1,"DUST_TIME":1}}}""");
        var levelRows = TestGame.Table("barrier");
        game.Advance(3600);
        // An hour passes before the first win, and neither a reward nor a start time exists: the
        // idle chest only begins to fill once a level is won.
        Assert.Null((await game.CallOk("AttackAction.viewGjBoxReward"))["gj_reward"]);
        Assert.Null((await game.CallOk("AttackAction.dungeonView"))["gj_start_time"]);
        await Fight(game, "BR1_1");
        game.Advance(3600);
        await Fight(game, "BR1_2");
        game.Advance(20 * 3600);
        var oldAmount = await game.GetNumber("user_info.score.M");
        await game.CallOk("AttackAction.getGjBoxReward");
        // The chest holds 12 hours, or 720 minutes. The first 60 passed at the rate of BR1_1, so
        // only 660 of the following 1,200 minutes count at the rate of BR1_2.
        Assert.Equal(60 * levelRows.Int("BR1_1.crystal") + 660 * levelRows.Int("BR1_2.crystal"),
            await game.GetNumber("user_info.score.M") - oldAmount);
        await game.CallForCode("AttackAction.getGjBoxReward");

        // Refused after level 2, available after level 5, and then only twice before the limit is
        // reached.
        Assert.Equal("barrier_unlock_tips2", await game.CallForCode("AttackAction.getGjReward"));
        for (var level = 3; level <= 5; level++)
            await Fight(game, $"BR1_{level}");
        await game.CallOk("AttackAction.getGjReward");
        await game.CallOk("AttackAction.getGjReward");
        Assert.Equal("Hangup_Quick_Tips3", await game.CallForCode("AttackAction.getGjReward"));
        var hourglass = await game.CallOk("ItemAction.openbag", ("item_id", "M_TIME"), ("item_num", 1));
        // The item is worth 120 minutes at the rate of the highest level won, regardless of what
        // the chest holds.
        Assert.Equal(120 * levelRows.Int("BR1_5.crystal"), hourglass.Int("reward_list.M"));
        // After level 5, the heroes find 2.25 stardust an hour.
        hourglass = await game.CallOk("ItemAction.openbag", ("item_id", "DUST_TIME"), ("item_num", 1));
        // Two hours at this rate make 4.5, and only whole units are paid out.
        Assert.Equal(4, hourglass.Int("reward_list.H_DUST"));
    }

    [Fact]
    public async Task Fractions_of_idle_rewards_stay_in_the_chest()
    {
        // At this stage, the idle chest of a new player has been filling for six hours. A magic crystal takes four.
        await using var game = await TestGame.Start(startingState: "mid");
        var ownedBefore = await game.GetNumber("bagView.item_list.MAGIC_CRYSTAL");
        // The numbers are running totals. Six hours give one crystal and leave two hours over,
        // which become the second crystal after two more hours. The last collection comes only
        // three hours after that, too few for a crystal, so it must include the fractions left by
        // the two calls of getGjReward.
        foreach (var (action, expected) in ((string, int)[])[
            ("getGjBoxReward", 1), ("getGjBoxReward", 1), ("getGjBoxReward", 2), ("getGjReward", 2), ("getGjReward", 2),
            ("getGjBoxReward", 3)])
        {
            await game.CallOk("AttackAction." + action);
            Assert.Equal(ownedBefore + expected, await game.GetNumber("bagView.item_list.MAGIC_CRYSTAL"));
            game.Advance(3600);
        }
    }

    [Fact]
    public async Task A_saved_formation_is_kept_after_fights_that_send_no_positions()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        // Picks the level after the player's current one, so that this fight is a new one, unlike
        // those at BR1_1 below.
        var nextLevel = game.InTransaction(tx =>
            tx.Tables["barrier"][tx.GetPlayer(1).Data.Text("dungeonView.dungeon")].Text("next_id"));
        await StartFight(nextLevel, """{"8":{"heroidu":"H21","hero_pos":8},"0":{"heroidu":"H1","hero_pos":0}}""");
        var heroes = (await StartFight("BR1_1",
            """{"1":{"heroidu":"H21","hero_pos":0},"2":{"heroidu":"H1","hero_pos":0}}"""))["campList"]!["1"]!;
        // Both heroes were sent with position 0, which can't be a real placement for two, and the
        // reply marks them with -1.
        Assert.All(heroes.AsArray(), hero => Assert.Equal(-1, hero.Int("hero_pos")));
        await StartFight("BR1_1", """{"1":{"heroidu":"H21","hero_pos":0}}""");
        // H21 still has position 8 from the first fight, although two later requests named 0 for
        // it.
        Assert.Equal(8, (await game.CallOk("AttackAction.viewFormation")).Int("formation.1.order.H21"));

        Task<JsonNode> StartFight(string level, string formation) => game.CallOk(
            "AttackAction.attackPreInfo", ("index", level), ("form_json", formation));
    }

    /// <summary>
    /// Announces the team and then reports the result, where 1 is a win and 2 a defeat. Both
    /// requests must succeed. The returned reply to attack1 contains the rewards.
    /// </summary>
    private static async Task<JsonNode> Fight(TestGame game, string level, int winner = 1)
    {
        await game.CallOk("AttackAction.attackPreInfo", ("index", level), ("form_json", HeroTeam));
        return await game
            .CallOk("AttackAction.attack1", ("index", level), ("attack_json", $$"""{"winner":{{winner}}}"""));
    }
}
