/*
 * Plays through membership of an alliance by clicking the game's real screens: joining, helping,
 * writing, leaving, founding and managing. Actions travel to the server and come back as replies
 * or socket messages, so the tests wait with WaitFor until the store or the screens show the
 * result. Where the user interface would get in the way, a test sends a request directly,
 * dispatches a socket message itself or writes to the store. The last test needs no screens and
 * checks the controller's rules on prepared data.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Alliance;

/// <summary>Tests joining, founding and leading an alliance on a real server. The other members are NPCs.</summary>
public sealed class AllianceFlowTests() : PlayerTest("""
    {"user_info":{"score":{"D":5000}},"maincity":{"building_list":{"1":{"build_lv":6}}}}
    """)
{
    private const string AllianceScreen = "StrongestUnionUI", MenuScreen = "StrongestUnionFunctionUI",
        MembersScreen = "StrongestUnionMemberUI";

    private ZubUnionController Union => Player.GetUnionController();

    [Fact]
    public void A_player_joins_an_alliance_helps_its_members_writes_to_them_and_leaves()
    {
        UIFunctionButton.OpenWindow("UNION", null);
        Click(Screen("StrongestUnionJoinUI"), "JoinUnionBtn");
        var unions = Screen("StrongestUnionListUI").xWidget<XList>("UnionList");
        // Makes the server refuse to show the alliance, which must end in a message and a closed
        // window. The fault covers one request, so the second click on the same row works.
        Faults.AddHttpFault("GroupAction.viewInfo", new Fault.ErrorCode("msg_impossible_check"));
        Click(unions[0].Object);
        WaitForMessage("msg_impossible_check");
        WaitFor(() => !IsOpen("OthersStrongestUnionUI"));
        Click(unions[0].Object);
        Click(Screen("OthersStrongestUnionUI"), "Close");
        // Rows can offer other actions than joining at once, so the button is chosen by its label.
        Click(unions.Select(row => row.Object.Need("JoinBtn"))
            .First(button => button.NeedInChildren<Label>().Text == Localization.Get("word_join")));
        Assert.Equal("3", Screen(AllianceScreen).xLabel("btn_help/point").Text);

        Click(Screen(AllianceScreen), "btn_help");
        Click(Screen("StrongestUnionHelpFunctionUI"), "SpeedHelp");
        var help = Screen("StrongestUnionHelpUI");
        Click(help, "HelpAllBtn");
        WaitFor(() => help.xSubObject("Tip").ActiveSelf);
        // Helping three members earns 1000 coins each and clears the badge that showed 3.
        Assert.Equal((3000, false),
            (Store.GetInt("group.group_gold"), Screen(AllianceScreen).xSubObject("btn_help/point").ActiveSelf));
        Host.Run(3);
        Click(help, "Close");
        Click(Screen("StrongestUnionHelpFunctionUI"), "Close");

        Click(Screen(AllianceScreen), "UnionForeignMessageBtn");
        var board = Screen("StrongestUnionDiplomaticMessageUI");
        // Sent directly, so the server stores the raw text. The board must show it literally: the
        // link tag is escaped and {0} is not taken for a placeholder of a format string.
        Request("GroupAction.setGroupMessage", "gid", Union.gid, "msg", "[url='event:x']{0}");
        // Typed text takes the other path through the input field, where the colour tag is dropped
        // and only "Hail" is left.
        board.xWidget<TextInput>("words").Text = "[FF0000]Hail";
        Click(board.xSubObject("words_area").Need("btn"));
        WaitFor(() => GetBoardMessages().Count == 3);
        // The first entry was on the board before the test wrote anything, so the comparison
        // starts at the second.
        Assert.Equal([Markup.Escape("[url='event:x']{0}"), "Hail"], GetBoardMessages()[1..]);
        Click(board, "Close");

        Click(Screen(AllianceScreen), "btn_setting");
        // An ordinary member can quit but must not be offered to dissolve the alliance.
        Assert.False(Screen(MenuScreen).xSubObject("DissolveUnionBtn").ActiveSelf);
        Click(Screen(MenuScreen), "QuitUnionBtn");
        var dialog = Screen("StrongestUnionDissolveUI");
        // The button stays disabled until the player has ticked that he knows the consequences.
        Assert.False(dialog.xButton("btn").Enabled);
        Click(dialog, "konw");
        Click(dialog, "btn");
        // Leaving also has to close the screens that make sense only for members, including the
        // menu from which the player quit.
        WaitFor(() => !Union.isJoinUnion && !IsOpen(AllianceScreen) && !IsOpen(MenuScreen));

        List<string> GetBoardMessages() =>
            [.. board.Object.GetComponentsInChildren<Label>(includeInactive: false)
                .Where(label => label.Object.Name == "content")
                .Select(label => label.Text)];
    }

    [Fact]
    public void A_founder_accepts_promotes_and_expels_a_member()
    {
        UIStrongestUnion.Show();
        Click(Screen("StrongestUnionJoinUI"), "createBtn");
        var form = Screen("CreatStrongestUnionUI");
        (form.xWidget<TextInput>("InputeName").Text, form.xWidget<TextInput>("InputeShortName").Text) =
            ("Oathkeepers", "OAK");
        Click(form, "SelectNoticToggle/2");
        Click(form, "CreatUnionBtn");
        var allianceScreen = Screen(AllianceScreen);
        // Founding an alliance must not count as moving the castle, because the tutorial's advisor only greets players
        // who haven't moved yet.
        Assert.False(Union.isMoveCastle);
        // Invites NPCs until one applies. An NPC who is in another alliance refuses.
        Assert.Contains(Enumerable.Range(1_000_001, 400),
            id => Request("GroupAction.inviteUid", "fidk", $"{id}_1").error == "ok");
        // The badge shows that the application has reached the founder's client. Before that, the
        // list of requests could still be empty.
        WaitFor(() => allianceScreen.xSubObject("btn_setting/point").ActiveSelf);

        Click(allianceScreen, "btn_setting");
        Click(Screen(MenuScreen), "UnionRequestBtn");
        var requests = Screen("StrongestUnionRequestUI");
        Click(requests.xWidget<XList>("list")[0].Object.Need("select"));
        Click(requests, "SureBtn");
        WaitFor(() => allianceScreen.xLabel("MemberNum").Text == "2/50");
        Click(requests, "Close");
        Click(Screen(MenuScreen), "Close");

        Click(allianceScreen, "btn_member");
        var members = Screen(MembersScreen);
        // The count in the header comes with the member data. Clicking the header then unfolds the
        // group, which gives the list its first row.
        WaitFor(() => members.xLabel("Member/header/count").Text == "1");
        Click(members, "Member/header");
        Click(members.xWidget<XList>("Member/List")[0].Object.Need("ManagerBtn"));
        Click(Screen("StrongestUnionManagerUI"), "AdjustPostBtn");
        Click(Screen("UnionMemberAdjustUI"), "DeputyLeader");
        Click(Screen("UnionMemberAdjustUI"), "AdjustGradeBtn");
        // The rank has changed when the member is counted in the new group and the dialog has
        // closed itself. The manager screen stays open and is used again below.
        WaitFor(() => members.xLabel("DeputyUnionLeader/header/count").Text == "1" && !IsOpen("UnionMemberAdjustUI"));
        Assert.True(Screen("StrongestUnionManagerUI").xSubObject("OfficialTitles").ActiveSelf);
        Click(Screen("StrongestUnionManagerUI"), "KickOutUnionBtn");
        Answer("guild_tips17", "word_ok");
        // The member has to vanish both from the group of deputies and from the total, which are
        // on different screens.
        WaitFor(() =>
            members.xLabel("DeputyUnionLeader/header/count").Text == "0"
            && allianceScreen.xLabel("MemberNum").Text == "1/50");
        // Waits until the alliance's chat announces the promotion (type 29) and the expulsion (type 6).
        WaitFor(() =>
            Player.GetChatController().GetMessages(ChatController.UnionChannel)
                .ConvertAll(static line => line.GetInt("tpId"))
                is [29, 6]);
    }

    [Fact]
    public void Socket_messages_report_that_the_player_has_joined_and_close_his_screens_when_he_is_expelled()
    {
        // Joins without the controller, so that the controller learns of the alliance only from socket messages.
        Request("GroupAction.join", "gid", "1");
        WaitFor(() => Union.gname != "");
        // These are the same three open requests for help that the badge shows after joining
        // through the screens.
        Assert.Equal(3, Player.Need<ZubEmailController>().GetMailRedNumByType(UnionRedPoint.Help));
        // Gives the player a task of the alliance, so that the end of the test can show that it is
        // removed.
        Store.SetString("groupActivity.myTask.taskId", "donate1");
        UIStrongestUnion.Show();
        Click(Screen(AllianceScreen), "btn_member");
        // Waits until the screen is open. Otherwise its absence at the end would prove nothing.
        Screen(MembersScreen);

        // Type 3 with the player's own uid tells the client that he was expelled. The message is
        // created locally, so the client has to react to it alone, without the server having
        // removed him.
        Player.Need<ZubMsgDispatch>().Dispatch(
            ZubMsgNo.ACK_GROUP_MEMBERS_SYNC,
            JsonTree.Create("type", "3", "memberData", JsonTree.Create("uid", Store.GetString("uidk"))));

        WaitFor(() => !IsOpen(AllianceScreen) && !IsOpen(MembersScreen) && !Union.isJoinUnion);
        Assert.Null(Store.GetSubJsonTree("groupActivity.myTask"));
    }

    [Fact]
    public void Alliance_buildings_have_conditions_and_cost_less_with_buffs()
    {
        // The new file must be in place before the configuration is unloaded, because the next
        // access reads it again.
        Files.Add("config/union_build.json",
            """{"UB9":{"map_type":8,"need_member":30,"need_build":2,"need_ures":{"UR":1000}}}""");
        ConfigManager.UnloadConfig("union_build");
        // Exactly the required 30 members, so the number of forts alone decides the result below.
        Store.SetInt("group.member", 30);
        // A buff of 10 percent. With the divisor 2.1 the price is 476.2, and the expected 477
        // shows that it is rounded up.
        Store.SetFloat("update_buff.10_u_build_res", 0.1f);
        // Two forts are needed. One with status 1 doesn't count, so the first case gives 0, and
        // the second, where both have status 2, gives 1.
        foreach (var (secondFortStatus, expected) in ((int, int)[])[(1, 0), (2, 1)])
        {
            Store.SetSubJsonTree(
                "groupBuildView",
                JsonTree.Parse($$"""{"flag":[{"mapTp":7,"status":2},{"mapTp":7,"status":{{secondFortStatus}}}]}"""));
            Assert.Equal(expected, Union.CheckUnionBuildingCanBuild("UB9"));
        }
        // The price is 1000 / (1 + 0.1 + 1): the buff adds 0.1, and the discount on an alliance's first flags adds 1.
        Assert.Equal(477, Union.getUnionBuildingRes("UB9")!.GetInt("UR"));
    }
}
