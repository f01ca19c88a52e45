using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public sealed class FamilyTests
{
    private const string PlayerWithGroom = """{"ladyInfo": {"OffspringList": {"1-1": {"Gender": 1}}}}""";
    private const string PlayerWithBride = """{"ladyInfo": {"OffspringList": {"2-1": {"Gender": 2}}}}""";

    [Theory]
    [InlineData("LadyAction.Give", "id=MM4&item_id=SILVER_RING&item_num=1", "msg_impossible_check")]
    [InlineData("LadyAction.Give", "id=MM1&item_id=D&item_num=1", "msg_impossible_check")]
    [InlineData("LadyAction.UpdateSuit", "girlId=MM2&suitId=models/figure/lover2_3", "change_clothe_locked")]
    [InlineData("LadyAction.SkillAddCulture", "id=MM1&skill_id=LS11&num=1", "msg_impossible_check")]
    [InlineData("LadyAction.SkillUp", "id=MM1&skill_id=LS1", "msg_impossible_check")]
    [InlineData("LadyAction.guessRose", "girlId=MM1&num=-5", "Rose_event_game2")]
    [InlineData("LadyAction.FindAddLucky", "item_num=3", "lover_too_many")]
    [InlineData("TaskAction.getEventReward", "event_id=street_story_1&choice_id=1", "msg_impossible_check")]
    [InlineData("OffspringAction.Train", "OffspringId=1-2", "child_cant_learn")]
    [InlineData("OffspringAction.Seal", "OffspringId=1-3", "msg_impossible_check")]
    [InlineData("OffspringAction.WholePropose", "OffspringId=1-3&itemType=D", "marriage_38")]
    [InlineData("OffspringAction.WholePropose", "OffspringId=1-1&itemType=G", "msg_impossible_check")]
    [InlineData("OffspringAction.Marriage", "myOffspringId=1-1&fOffspringId=1000001-5&itemType=D", "marry_gone")]
    public async Task Invalid_requests_are_refused(string action, string fields, string code)
    {
        await using var game = await TestGame.Start(startingState: "late");
        Assert.Equal(code, await game.CallForCode(action, TestGame.Fields(fields)));
    }

    [Fact]
    public async Task Every_story_is_rewarded_even_if_more_stories_have_been_found_since()
    {
        await using var game = await TestGame.Start(startingState: "late");
        List<string> stories = [];
        while (stories.Count < 3 && await game.CallOk("LadyAction.FindOne") is var search)
        {
            if (search.Text("task_id") is { Length: > 0 } story)
                stories.Add(story);
            game.Advance(86400);
        }
        foreach (var story in stories)
            await game.CallOk("TaskAction.getEventReward", TestGame.Fields($"event_id={story}&choice_id=1"));
    }

    [Fact]
    public async Task A_story_left_open_is_rewarded_once_at_the_next_login()
    {
        await using var game = await TestGame.Start(startingState: "late");
        JsonNode search;
        do
        {
            game.Advance(86400);
            search = await game.CallOk("LadyAction.FindOne");
        }
        while (search.Text("task_id").Length == 0);
        var story = search.Text("task_id");
        var (gift, amount) = TestGame.Table("event_task").Select(static row => row.Value!["1"])
            .First(choice => choice.Text("task") == story && choice.Int("task_limit") == search.Int("task_limit"))
            .Tree("reward").Amounts().Single();
        var ownedBefore = await game.GetNumber("bagView.item_list." + gift);
        for (var login = 0; login < 2; login++)
            await game.Client.LogIn("device-1");
        Assert.Equal(ownedBefore + amount, await game.GetNumber("bagView.item_list." + gift));
        Assert.Equal("msg_impossible_check", await game.CallForCode("TaskAction.getEventReward",
            ("event_id", story), ("choice_id", 1)));
    }

    [Fact]
    public async Task A_skill_raises_its_buff_and_a_reset_refunds_everything_once()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var (skillFields, before) = (TestGame.Fields("id=MM1&skill_id=LS1&num=99"), await game.GetPlayerData());
        await game.CallOk("LadyAction.SkillAddCulture", skillFields);
        var upgrade = await game.CallOk("LadyAction.SkillUp", skillFields);
        Assert.Equal(before.Double("update_buff.10_R_yield") + 0.01, upgrade.Double("update_buff.10_R_yield"), 4);
        await game.CallOk("LadyAction.resetSkill", skillFields);
        var after = await game.GetPlayerData();
        Assert.All((string[])["ladyInfo.PYList.MM1.D4", "bagView.item_list.TALENT"], path =>
            Assert.Equal(before.Int(path), after.Int(path)));
        await game.CallOk("LadyAction.SkillAddCulture", skillFields);
        Assert.Equal("reset_skill_none", await game.CallForCode("LadyAction.resetSkill", skillFields));
    }

    [Fact]
    public async Task Searching_everywhere_uses_up_all_searches_which_recover_over_time()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var found = await game.CallOk("LadyAction.FindAll");
        Assert.Equal(6, found["Rewards"]!.AsArray().Count);
        Assert.All(found["Rewards"]!.AsArray(), static find => Assert.NotEmpty(find!["Reward"]!.AsObject()));
        // The reply has to contain the new number of searches, because clients count only single searches themselves.
        Assert.Equal(6, (int)found["counts"]!["growth_stat.45"]!);
        Assert.Equal("lover_none_left", await game.CallForCode("LadyAction.FindOne"));
        game.Advance(3700);
        Assert.Equal(1, (await game.CallOk("LadyAction.FindOne")).Int("FindNum"));
    }

    [Fact]
    public async Task Two_players_marry_their_knights_and_divorce_them_after_the_wedding()
    {
        await using var game = await TestGame.Start(PlayerWithGroom, "late");
        var otherPlayer = await game.AddPlayer(PlayerWithBride);
        var (childFields, proposalFields) =
            (TestGame.Fields("OffspringId=1-1"), TestGame.Fields("OffspringId=1-1&fuidk=2_1&itemType=D"));
        var diamonds = await game.GetNumber("user_info.score.D");

        await game.CallOk("OffspringAction.Propose", proposalFields);
        Assert.Empty(
            (await otherPlayer.CallOk("OffspringAction.MarriageReject", childFields))["MarriageList"]!.AsArray());
        Assert.Equal(diamonds, await game.GetNumber("user_info.score.D"));

        await game.CallOk("OffspringAction.Propose", proposalFields);
        await otherPlayer.CallOk("OffspringAction.Marriage",
            TestGame.Fields("myOffspringId=2-1&fOffspringId=1-1&itemType=D"));
        Assert.Equal("2-1",
            (await game.CallOk("OffspringAction.ProposeCancel", childFields))
                .Text("OffspringList.1-1.CoupleInfo.OffspringId"));
        Assert.Equal(diamonds - 100, await game.GetNumber("user_info.score.D"));
        await game.CallForCode("OffspringAction.divorce", childFields);
        await game.CallForCode("OffspringAction.blessing", childFields);

        var guest = await game.AddPlayer("{}");
        Assert.Equal(
            "ROSES", (await guest.CallOk("OffspringAction.blessing", childFields))["syncItem"]![0].Text("itemId"));
        await game.CallOk("OffspringAction.getBlessingReward", TestGame.Fields("OffspringId=1-1&id=1"));
        await game.CallForCode("OffspringAction.getBlessingReward", TestGame.Fields("OffspringId=1-1&id=1"));

        game.Advance(7300);
        await game.CallOk("OffspringAction.divorce", childFields);
        Assert.Null((await otherPlayer.CallOk("OffspringAction.OffspringList")).At("OffspringList.2-1.CoupleInfo"));
        Assert.Equal(
            "marry_mail_divorced",
            game.InTransaction(tx => Mailbox.GetMails(tx, 2, (int)MailKind.System)[0].Text("key")));

        await game.CallOk("OffspringAction.Propose", proposalFields);
        await otherPlayer.CallOk("OffspringAction.Marriage",
            TestGame.Fields("myOffspringId=2-1&fOffspringId=1-1&itemType=D"));
        await guest.CallOk("OffspringAction.blessing", childFields);
        await game.CallOk("OffspringAction.getBlessingReward", TestGame.Fields("OffspringId=1-1&id=1"));
        var level = (await game.CallOk("OffspringAction.Train", childFields)).Int("OffspringList.1-1.Level");
        Assert.Equal(
            level, (await otherPlayer.CallOk("OffspringAction.OffspringList"))
                .Int("OffspringList.2-1.CoupleInfo.Level"));
    }

    [Fact]
    public async Task A_player_who_returns_is_told_that_a_proposal_was_withdrawn()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var suitor = await game.AddPlayer(PlayerWithBride);
        await suitor.CallOk("OffspringAction.Propose", TestGame.Fields("OffspringId=2-1&fuidk=1_1&itemType=D"));
        await suitor.CallOk("OffspringAction.ProposeCancel", TestGame.Fields("OffspringId=2-1"));

        using var socket = await MarchTests.Connect(game);
        var message = "";
        while (!message.Contains("""{"k":"11",""", StringComparison.Ordinal))
            message = (await TestClient.ReadNext(socket)).Text;
        Assert.Contains("\"v\":\"0\"", message, StringComparison.Ordinal);
    }

    [Fact]
    public async Task An_NPC_accepts_an_open_proposal_and_others_bless_the_wedding()
    {
        await using var game = await TestGame.Start(PlayerWithGroom, "late");
        await game.CallOk("OffspringAction.WholePropose", TestGame.Fields("OffspringId=1-1&itemType=D"));
        game.Advance(1800);
        var wedding = await game.CallOk("OffspringAction.weddingView", TestGame.Fields("OffspringId=1-1"));
        Assert.Equal((2, 70), (wedding.Int("OffspringInfo.CoupleInfo.Gender"), wedding.Int("blessingVal")));
    }
}
