using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class SocialTests
{
    [Fact]
    public async Task Two_lords_befriend_write_to_and_block_each_other()
    {
        await using var game = await TestGame.Start();
        using var second = await game.AddPlayer("{}");
        var first = game.Client;
        (TestClient Client, string Action, string Fields, string Code)[] requests =
        [
            (first, "FriendAction.sendFriendGift", "fuidk=2_1", "msg_DF_gift_tips_1"),
            (first, "FriendAction.friendApply", "fuidk=2_1", "ok"),
            (first, "FriendAction.agreeApply", "fuidk=2_1", "friend_application_gone"),
            (second, "FriendAction.agreeApply", "fuidk=1_1", "ok"),
            (first, "FriendAction.sendFriendGift", "fuidk=2_1", "ok"),
            (first, "FriendAction.sendFriendGift", "fuidk=2_1", "msg_DF_gift_tips_1"),
            (second, "FriendAction.getFriendGift", "fuidk=1_1", "ok"),
            (second, "FriendAction.getFriendGift", "fuidk=1_1", "word_DailyLimit"),
            (first, "MailAction.writeMail", "tp=1&fidk=2_1&content=Hail", "ok"),
            (second, "MailAction.writeMail", "tp=1&fidk=1_1&content=Begone", "ok"),
            (second, "UserAction.blackAdd", "uid=1_1", "ok"),
            (first, "MailAction.writeMail", "tp=1&fidk=2_1&content=Please", "ok"),
            (first, "FriendAction.friendApply", "fuidk=2_1", "friend_refuses"),
            (first, "MailAction.writeMail", "tp=3&content=All", "guild_NeedAlliance"),
        ];
        foreach (var (client, action, fields, code) in requests)
            Assert.Equal((action, fields, code),
                (action, fields, (await client.Call(action, TestGame.Fields(fields))).Text("msg")));

        var mailId = Assert.Single((await second.CallOk("MailAction.getMailInfo", ("type", 1)))["mail_list"]!.AsArray())
            .Text("mailId");
        var thread = await second.CallOk("MailAction.readMail", ("mail", mailId));
        Assert.Equal(["Hail", "Begone"], thread["thread"]!.AsArray().Select(line => line.Text("text")));
        Assert.Equal("mail_gone", await game.CallForCode("MailAction.readMail", ("mail", mailId)));
        Assert.Empty((await game.CallOk("FriendAction.friendList"))["friendList"].Members());

        Assert.Equal(1, game.InTransaction(static tx =>
        {
            var (alliance, reader) = (Alliance.Find(tx, 1)!, tx.GetPlayer(2));
            alliance.Admit(reader);
            foreach (var author in (long[])[1, alliance.LeaderId])
                alliance.Post(tx.Lords.Find(author)!, "Hail");
            return alliance.GetUnreadCount(reader);
        }));
    }

    [Fact]
    public async Task A_new_thread_replaces_the_one_that_was_inactive_for_longest()
    {
        await using var game = await TestGame.Start();
        long[] lords = [.. Enumerable.Range(0, 101).Select(static i => Lords.FirstNpcId + i)];
        foreach (var lord in (long[])[.. lords[..100], lords[0], lords[100]])
        {
            game.Advance(1);
            game.InTransaction(tx =>
                Mailbox.AddMessage(tx, 1, tx.Lords.Find(lord)!, tx.Lords.Find(lord)!, "Hail"));
        }
        var threads = (await game.CallOk("MailAction.getMailInfo", ("type", 1)))["mail_list"]!.AsArray();
        Assert.Equal([.. lords[2..100], lords[0], lords[100]],
            threads.Reverse().Select(thread => Player.IdOf(thread.Text("sender"))));
    }

    [Fact]
    public async Task Gatherers_reports_dont_push_other_reports_out_of_the_mailbox()
    {
        await using var game = await TestGame.Start();
        string[] keys = ["report_defence_lost", .. Enumerable.Repeat("report_gathered", 101)];
        foreach (var key in keys)
            game.InTransaction(tx => Reports.Send(tx, 1, key, new(1, 20, 30), ""));
        var mails = (await game.CallOk("MailAction.getMailInfo", ("type", 6)))["mail_list"]!.AsArray();
        Assert.Equal(keys[..^1], mails.Reverse().Select(mail => mail.Text("key")));
    }

    [Fact]
    public async Task The_refusal_tells_which_of_two_lords_has_too_many_friends()
    {
        await using var game = await TestGame.Start();
        using var applicant = await game.AddPlayer("{}");
        await applicant.CallOk("FriendAction.friendApply", ("fuidk", "1_1"));

        FillFriendList(2);
        Assert.Equal("friend_other_full", await game.CallForCode("FriendAction.agreeApply", ("fuidk", "2_1")));
        var reply = await game.CallOk("FriendAction.agreeAllApply");
        Assert.Equal("2_1", Assert.Single(reply["maxFriendList"]!.AsArray())!.ToString());

        FillFriendList(1);
        Assert.Equal("msg_addFriend_tips2", await game.CallForCode("FriendAction.agreeApply", ("fuidk", "2_1")));
        Assert.Equal("msg_addFriend_tips2", await game.CallForCode("FriendAction.agreeAllApply"));

        void FillFriendList(long lord) => game.InTransaction(tx => tx.Sql.Run(
            "INSERT INTO friends (player, friend) SELECT @0, id FROM lords WHERE id >= @1 LIMIT @2", lord,
            Lords.FirstNpcId, tx.Tables["kelda_rule"].Int("friend_max")));
    }

    [Fact]
    public async Task Others_can_open_a_battle_report_only_once_it_is_shared()
    {
        await using var game = await TestGame.Start();
        using var reader = await game.AddPlayer("{}");
        var mailId = game.InTransaction(static tx =>
        {
            Reports.Send(tx, 1, "report_defence_won", new(1, 20, 30), "Ann", link: new(1, 50, 60));
            return tx.Sql.LastId;
        });
        var fields = TestGame.Fields($"fuidk=1_1&battle_id={mailId}");
        Assert.Equal("mail_gone", (await reader.Call("ChatAction.getBattleContent", fields)).Text("msg"));

        game.InTransaction(tx =>
            Chat.Post(tx.GetPlayer(1), Chat.World, "", $$"""{"chatType":"emailShare","battle_id":"{{mailId}}"}"""));
        var report = await reader.CallOk("ChatAction.getBattleContent", fields);
        Assert.Equal(("report_defence_won", 20, 30), (report.Text("key"), report.Int("pos.x"), report.Int("pos.y")));
    }

    [Fact]
    public async Task The_language_channel_follows_the_games_language_until_the_player_chooses_one()
    {
        await using var game = await TestGame.Start();
        foreach (var (uid, lang) in ((string, string)[])[("device-1", "en"), ("second", "en"), ("third", "fr")])
            await game.CallOk("IndexAction.index", ("uid", uid), ("pw", uid), ("uid_type", "GU"), ("lang", lang));
        game.InTransaction(tx => Chat.Post(tx.GetPlayer(2), Chat.Language, "Hail", ""));
        Assert.Equal([1, 1, 0],
            game.InTransaction(tx =>
                ((long[])[1, 2, 3]).Select(lord => Chat.GetStoredMessages(tx.GetPlayer(lord)).Count()).ToList()));

        using var third = new TestClient(game.Client.Http.BaseAddress!);
        await third.LogIn("third");
        Assert.Equal(
            "Hail", (await third.CallOk("ChatAction.setChatLang", ("lang", "en")))["chatData"]![0].Text("content"));
    }

    [Theory]
    [InlineData("fr", "world language")]
    [InlineData("de", "world")]
    public async Task A_chat_message_reaches_its_channel_without_loading_the_recipients(string language,
        string expectedMessages)
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        await game.CallOk("ChatAction.setChatLang", ("lang", language));
        using var second = await game.AddPlayer("{}");
        await second.CallOk("ChatAction.setChatLang", ("lang", "fr"));

        Assert.Equal(1, game.InTransaction(static tx =>
        {
            Chat.Post(tx.GetPlayer(2), Chat.World, "world", "");
            Chat.Post(tx.GetPlayer(2), Chat.Language, "language", "");
            return tx.Players.Count();
        }));

        var messages = new List<string>();
        for (var message = await TestClient.Request(socket, 1,
            "{}"); message.Number != 2; message = await TestClient.ReadNext(socket))
            if (message.Number == (int)Shell.Pb3.Proto.Types.No.AckChat)
                messages.Add(JsonNode.Parse(message.Text)!["chatData"]![0].Text("content"));
        Assert.Equal(expectedMessages, string.Join(' ', messages));
    }
}
