/*
 * Plays through mail, chat, battle reports, rankings and alliance pages by clicking and typing on
 * the client's screens. What other players do is brought about on the server with InTransaction,
 * where the player with id 1 is the one under test, or fed directly to a controller or screen.
 * Changes reach the client with a delay, so the tests wait for a condition with WaitFor, or let
 * the game run for a while with Host.Run, before they look at the result.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Movra.Engine.Input;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Social;

public sealed class SocialFlowTests() : PlayerTest("{}", "mid")
{
    /// <summary>
    /// The sender belongs to the alliance and so receives his own mail, which is why the unread
    /// count rises to 1 and falls back to 0 once the mail is opened. The "{0}" in the text must
    /// survive without being taken for a format placeholder.
    /// </summary>
    [Fact]
    public void A_mail_to_the_alliance_is_counted_read_and_starred()
    {
        var mailController = Player.Need<ZubEmailController>();
        UIStrongestUnionWriteEmail.Show("public", "", "", "");
        var page = Screen("StrongestUnionWriteEmailUI");
        page.xWidget<TextInput>("words").Text = "Meet {0} at K:1 X:20 Y:30";
        Click(page, "SendBtn");
        WaitFor(() => mailController.GetMailRedNumByType(12) == 1);

        UIFunctionButton.OpenWindow("MAIL", null);
        Click(Screen("EmailMainUI"), "UnionEmail");
        Click(FirstRow("EmailUI", "mails"));
        var mailScreen = Screen("ReadLetterEmailUI");
        // Markup is stripped before comparing, since the coordinates in the text may be shown as a
        // link.
        Assert.Equal("Meet {0} at K:1 X:20 Y:30", Markup.Strip(mailScreen.xLabel("Desc").Text));
        Assert.True(mailScreen.xSubObject("GoBtn").ActiveSelf);
        WaitFor(() => mailController.GetMailRedNumByType(12) == 0);
        Host.Run(1);
        Click(mailScreen, "CollectEmailBtn");
        WaitForMessage("mail_function_3");
    }

    [Fact]
    public void Another_lords_page_starts_at_the_top_even_if_it_replaces_an_open_one()
    {
        // Leaves out the player himself (id 1) and takes two different lords, so that the second
        // page really replaces the first.
        var lords = InTransaction(static tx =>
            tx.Lords.Where("id > 1 ORDER BY id LIMIT 2").Select(lord => tx.GetPlayer(lord.Id).Uidk).ToList());
        UIViewLordInfo.Show(lords[0]);
        var view = Screen("ViewLordInfoUI").xSubObject("info_list").GetComponentInParent<ScrollView>()!;
        view.ScrollTo(0, 1, instant: true);
        // Makes sure that the page has scrolled well down. Otherwise the offset of 0 expected
        // below would prove nothing.
        Assert.True(view.Panel.ClipOffset.Y < -100);
        UIViewLordInfo.Show(lords[1]);
        WaitFor(() => view.Panel.ClipOffset.Y == 0);
    }

    /// <summary>
    /// The defender's name "Bo" occurs only in the report's list of defenders, not in the words, so
    /// the text has to draw on both. The words "20" and "30" supply the last two values of the
    /// expected text.
    /// </summary>
    [Fact]
    public void A_shared_report_names_both_lords()
    {
        UIReadLetterEmail.ShowShared(JsonTree.Parse("""
            {"tp":6,"key":"report_defence_lost","words":["Ann","20","30","1","2","3"],
             "report":{"won":1,"attackers":[{"name":"Ann"}],"defenders":[{"name":"Bo"}]}}
            """)!);
        Assert.Equal(
            Localization.Format("mail_shared_won", "Ann", "Bo", 20, 30), Screen("ReadLetterEmailUI").xLabel("Desc").Text);
    }

    [Fact]
    public void A_report_about_rebels_shows_their_power()
    {
        // The assertion below compares with English text, so that dictionary has to be loaded
        // first.
        LocalizationMgr.instance.LoadDictionary("English");
        UIReadLetterEmail.ShowShared(JsonTree.Parse("""
            {"tp":6,"key":"report_defence_lost","words":["@word_traitor","20","30","1","2","3"],
             "report":{"won":1,"attack_might":900,"defence_might":500,
                       "attackers":[{"name":"@word_traitor"}],"defenders":[{"name":"Bo","head":"H1"}]}}
            """)!);
        // The first row is the attackers' side, hence 900 and not the defenders' 500.
        Assert.Equal("Power: 900", FirstRow("ReadLetterEmailUI", "sides").GetWidget<Label>("nobody").Text);
    }

    [Fact]
    public void A_message_appears_in_the_alliance_channel_only()
    {
        UIChat.ShowUnionChannel();
        var chat = Screen("ChatUI");
        chat.xWidget<TextInput>("words").Text = "[FF0000]Hail {e3}";
        Click(chat, "SendBtn");
        // The colour code typed by the player is gone from the shown text, while "{e3}" stays as
        // it is.
        Assert.Equal("Hail {e3}", FirstRow("ChatUI", "lines").Need("ours").GetWidget<Label>("said").Text);
        // System messages may be present in the world channel, so the check is that it holds
        // nothing else, not that it is empty.
        Assert.All(Player.GetChatController().GetMessages(ChatController.WorldChannel),
            line => Assert.True(line.GetBool("isSystem")));

        var bubble = FirstRow("ChatUI", "lines").Need("ours").Need("bubble");
        // Calls the long-press handler directly instead of holding the pointer down.
        EventListener.GetOrAdd(bubble).LongPress!(bubble);
        Click(Screen("CopyContentUI"), "btnCopy");
        WaitForMessage("Invitation_tips34");
    }

    [Fact]
    public void Sending_a_message_by_Enter_keeps_the_input_focused()
    {
        var leaderId = InTransaction(static tx => tx.GetPlayer(tx.GetPlayer(1).Alliance!.LeaderId).Uidk);
        (string Screen, Action Show)[] pages =
        [
            ("ChatUI", UIChat.ShowUnionChannel),
            ("ReadPersonEmailUI", () =>
                UIReadPersonEmail.ShowConversation(JsonTree.Create("uidk", leaderId, "name", "Ann"))),
            ("StrongestUnionDiplomaticMessageUI",
                () => UIStrongestUnionDiplomaticMessage.Show(Store.GetString("group.gid"))),
        ];
        foreach (var (name, show) in pages)
        {
            show();
            var input = Screen(name).xWidget<TextInput>("words");
            Click(input.Object);
            InputState.Current.Type("Hail");
            Host.Run(0.1f);
            // The first Enter sends "Hail", the second meets an empty input. The focus must
            // outlast both.
            for (var press = 0; press < 2; press++)
            {
                InputState.Current.Press(Key.Enter);
                // Lets the game run between press and release, so that it gets to see the key held
                // down.
                Host.Run(0.1f);
                InputState.Current.Release(Key.Enter);
                WaitFor(() => input.Text == "" && !GlobalManager.requestMgr.isBusy);
            }
            InputState.Current.Type("Who's there?");
            Host.Run(0.1f);
            // The screen's name is part of both tuples only so that a failure tells which page it
            // was.
            Assert.Equal((name, "Who's there?"), (name, input.Text));
        }
    }

    /// <summary>
    /// The view follows new messages while it is at the end, stays put once the player has scrolled
    /// away, and returns to the end when he sends a message himself.
    /// </summary>
    [Fact]
    public void Older_messages_stay_in_view_when_new_ones_arrive()
    {
        UIChat.ShowUnionChannel();
        var chat = Screen("ChatUI");
        var (controller, scrollView) = (Player.GetChatController(), chat.xWidget<ScrollView>("scroll"));
        for (var i = 0; i < 15; i++)
            ReceiveMessage(ChatController.UnionChannel);
        Assert.Equal(0, scrollView.HiddenBelow, 1f);

        scrollView.ResetPosition();
        var hiddenBefore = scrollView.HiddenBelow;
        // A message in another channel must not change the open one, so the hidden height stays
        // the same. The next message, in the open channel, adds to it.
        ReceiveMessage(ChatController.WorldChannel);
        Assert.Equal(hiddenBefore, scrollView.HiddenBelow, 1f);
        ReceiveMessage(ChatController.UnionChannel);
        Assert.True(scrollView.HiddenBelow > hiddenBefore);

        chat.xWidget<TextInput>("words").Text = "Hail";
        Click(chat, "SendBtn");
        // 15 messages at the start, one more from the leader and the player's own make 17. The one
        // in the world channel isn't counted.
        WaitFor(() => CountMessages(ChatController.UnionChannel) == 17);
        Host.Run(1);
        Assert.Equal(0, scrollView.HiddenBelow, 1f);

        int CountMessages(int channel) => controller.GetMessages(channel).Count;

        void ReceiveMessage(int channel)
        {
            // Taken before posting, so that the wait below ends only when this very message has
            // arrived.
            var countBefore = CountMessages(channel);
            InTransaction(tx => Chat.Post(tx.GetPlayer(tx.GetPlayer(1).Alliance!.LeaderId), channel, "Hail", ""));
            WaitFor(() => CountMessages(channel) > countBefore);
            Host.Run(1);
        }
    }

    [Fact]
    public void The_chat_message_about_a_new_rally_replaces_those_about_ended_rallies()
    {
        LocalizationMgr.instance.Start();
        var (chat, rallies) = (Player.GetChatController(), Player.GetWorldController().rallyList);
        for (var i = 0; i < 3; i++)
        {
            var id = InTransaction(static tx =>
            {
                // Ends the rally of the previous round, which also leaves exactly one for the call
                // to Single below.
                Rally.All(tx).ForEach(static rally => rally.CallOff());
                // Picks the ally with the highest castle among those who have no march under way,
                // leaving out the player himself.
                var ally = tx.GetPlayer(tx.Lords.Where(
                    "alliance = @0 AND id > 1 AND id NOT IN (SELECT owner FROM marches) ORDER BY castle DESC LIMIT 1",
                    tx.GetPlayer(1).AllianceId)[0].Id);
                tx.Marches.Send(ally, MarchType.Rally, Wonder.Find(tx, 1, "201")!.Place,
                    Army.FromSpareSoldiers(ally, 100),
                    new JsonObject { ["lastTime"] = 300 });
                // Serves as a marker: it is posted after the rally was started, so the client is
                // up to date when it has received i + 1 of them.
                Chat.Post(ally, ChatController.UnionChannel, "Hail", "");
                return Rally.All(tx).Single().Id;
            });
            WaitFor(() => rallies.Contains(id) && CountMessages("Hail") == i + 1);
        }
        // Three rallies were announced, but only the message about the last one may remain.
        Assert.Equal(1, CountMessages("SHOW_RALLY"));

        int CountMessages(string content) => chat.GetMessages(ChatController.UnionChannel)
            .Count(line => line.GetString("content").Contains(content, StringComparison.Ordinal));
    }

    [Fact]
    public void Changing_the_chat_language_keeps_the_alliances_messages()
    {
        var chat = Player.GetChatController();
        // Puts a message into the alliance channel first, since comparing two empty channels would
        // prove nothing.
        chat.UpdateSystem(XEvent.Create("socket", "tpId", 33, "data", """[{"str":"Wulf"}]"""));
        var messageCount = chat.GetMessages(ChatController.UnionChannel).Count;
        Assert.NotEqual(0, messageCount);
        Player.Need<OtherController>().SetLocalDeviceLang("de");
        WaitFor(() => Store.GetString("chat_l") == "de");
        Assert.Equal(messageCount, chat.GetMessages(ChatController.UnionChannel).Count);
    }

    [Fact]
    public void The_language_channel_follows_each_change_of_the_games_language()
    {
        LocalizationMgr.instance.Start();
        // Going back and forth also covers the return to a language that was used before.
        foreach (var language in (string[])["Chinese-S", "English", "Chinese-S", "English"])
        {
            UISelectLanguage.ShowGameLanguage(static reply => LocalizationMgr.language = reply.GetString("lang"));
            Click(Screen("SelectLanguageUI"), language);
            Click(Screen("SelectLanguageUI"), "btn");
            WaitFor(() => Store.GetString("chat_l") == LocalizationMgr.GetLanguageShortCode(language));
        }
    }

    [Fact]
    public void Coordinates_in_the_chat_lead_to_the_map()
    {
        UIMain.Show(false);
        UIChat.ShowUnionChannel();
        var chat = Screen("ChatUI");
        chat.xWidget<TextInput>("words").Text = "From K:1 X:120 Y:300 to K:1 X:90 Y:280";
        Click(chat, "SendBtn");
        var message = FirstRow("ChatUI", "lines").Need("ours");
        // A click on the bubble as a whole leads to the first of the two places.
        Click(message.Need("bubble"));
        AssertMapShows(120, 300);

        UIChat.ShowUnionChannel();
        // The chat was closed when the map opened, so the row has to be looked up again on the
        // reopened screen.
        message = FirstRow("ChatUI", "lines").Need("ours");
        Host.Run(1);
        // The second place can be reached only by its own link, whose position isn't known. So
        // points 8 pixels apart, from (0, 0) to (1016, 632), are tried until one lies on it.
        var pixels = from y in Enumerable.Range(0, 128) from x in Enumerable.Range(0, 80) select new Vector2(x, y) * 8;
        PointerEvents.Current.Click(pixels.First(pixel =>
        {
            // LinkAt needs the pointer's world position, so the pointer has to move to each point
            // before the link there is read.
            PointerEvents.Current.Move(pixel);
            return message.GetWidget<Label>("said").LinkAt(PointerEvents.Current.Pointer.WorldPoint)
                == "event:KINGDOM_POS,1,90,280";
        }));
        AssertMapShows(90, 280);

        void AssertMapShows(int x, int y)
        {
            var map = ((UIWorldMap)Screen(UIWorldMap.Screen)).Scroller;
            Assert.Equal((x, y, false), (map.centerX, map.centerY, IsOpen("ChatUI")));
        }
    }

    [Fact]
    public void A_call_for_supplies_in_the_chat_leads_to_the_ally()
    {
        JsonTree? memberList = null;
        GlobalManager.requestMgr.Request("GroupAction.member", [], (_, _, _, reply) => memberList = reply);
        WaitFor(() => memberList is not null);
        // The list includes the player himself, so the first member with another id is taken.
        var ally = memberList!.GetSubJsonTreeList("member")
            .First(member => member.GetString("uid") != Store.GetString("uidk"));
        var link = $"event:ASK_AIDE,{ally.GetString("k")},{ally.GetString("x")},{ally.GetString("y")}";
        UIChat.Show("");
        Screen("ChatUI");
        // Handed to the controller as a system message, whose link works, unlike markup written by
        // other players.
        Player.GetChatController()
            .UpdateSystem(XEvent.Create("socket", "data", $$"""["[url='{{link}}']Send some[/url]"]"""));
        Host.Run(0.2f);
        Click(Screen("ChatUI").xWidget<XList>("lines").Last().Object.Need("theirs").Need("bubble"));
        Screen("TransportResourcesUI");
    }

    [Fact]
    public void Goods_for_an_ally_who_has_moved_his_castle_go_to_its_new_place()
    {
        UIStrongestUnionMember.Show(UIStrongestUnionMember.Transport, Store.GetString("group.gid"));
        // Waits until the list has been loaded with the old places. If the allies moved earlier,
        // the client would know the new ones from the start.
        FirstRow(UIStrongestUnionMember.Screen, "UnionLeader/List");
        InTransaction(static tx =>
        {
            var me = tx.GetPlayer(1);
            foreach (var ally in tx.Lords.Where("alliance = @0 AND id <> @1", me.AllianceId, me.Id))
                tx.GetPlayer(ally.Id).MoveTo(tx.Cells.RandomFreePlace(me.Place.Kingdom, tx.Random));
        });
        // The first try still uses the old place and only brings up the message. The second one
        // opens the transport screen, so the client must have learned the new place in between.
        SendGoodsToLeader();
        WaitForMessage("msg_castle_moved");
        Assert.False(IsOpen("TransportResourcesUI"));
        SendGoodsToLeader();
        Assert.NotEqual("", Screen("TransportResourcesUI").xLabel("PlayerName").Text);

        void SendGoodsToLeader() =>
            Click(FirstRow(UIStrongestUnionMember.Screen, "UnionLeader/List").Need("ManagerBtn"));
    }

    [Fact]
    public void Every_ranking_of_the_kingdom_has_a_podium_and_the_player_or_his_alliance_in_it()
    {
        UIRankMain.Show();
        var menu = Screen("RankMainUI").xWidget<XList>("RankTypes");
        Assert.Equal(7, menu.Count());
        // Works on a copy of the entries, because other screens open and close during the loop.
        foreach (var entry in menu.ToList())
        {
            Click(entry.Object);
            var list = Screen("RankUI");
            Assert.True(list.xSubObject("place3").ActiveSelf);
            // Any digit will do: it shows that a rank was found for the player or his alliance,
            // whatever it is.
            Assert.Matches(@"\d", list.xLabel("MyRankingNo").Text);
            Click(list, "Close");
            Host.Run(0.5f);
        }
    }

    /// <summary>
    /// Covers a rally link, a map link with a negative coordinate and formatting that is never
    /// closed. Each must come out fully escaped, and FindLink must return null, so that a click on
    /// the message leads nowhere.
    /// </summary>
    [Theory]
    [InlineData("[url='event:SHOW_RALLY,1']here[-]")]
    [InlineData("[url='event:KINGDOM_POS,1,2,-3']here[-]")]
    [InlineData("[FF0000][b]loud")]
    public void Markup_of_other_players_is_plain_text(string content) =>
        Assert.Equal((Markup.Escape(content), null), (ChatText.ToMarkup(content), ChatText.FindLink(content)));

    /// <summary>
    /// Waits until the list has a row, then lets the game run briefly and reads the list again, so
    /// that the result is the row that is first by then. Call it anew after the list has changed
    /// instead of keeping the row.
    /// </summary>
    private SceneObject FirstRow(string screen, string list)
    {
        var rows = Screen(screen).xWidget<XList>(list);
        WaitFor(() => rows.Any());
        Host.Run(0.2f);
        return rows.First().Object;
    }
}
