using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Alliance;

/// <summary>A lone player and the seeded lords of a real server.</summary>
public sealed class AllianceFlowTests() : PlayerTest("""
    {"user_info":{"score":{"D":5000}},"maincity":{"building_list":{"1":{"build_lv":6}}}}
    """)
{
    private const string Home = "StrongestUnionUI", Hub = "StrongestUnionFunctionUI",
        Members = "StrongestUnionMemberUI";

    private ZubUnionController Union => Player.GetUnionController();

    [Fact]
    public void A_player_joins_helps_writes_and_leaves()
    {
        UIFunctionButton.OpenWindow("UNION", null);
        Click(Screen("StrongestUnionJoinUI"), "JoinUnionBtn");
        var unions = Screen("StrongestUnionListUI").xWidget<XList>("UnionList");
        Faults.Http("GroupAction.viewInfo", new Fault.ErrorCode("msg_impossible_check"));
        Click(unions[0].Object);
        WaitForMessage("msg_impossible_check");
        WaitFor(() => !IsOpen("OthersStrongestUnionUI"));
        Click(unions[0].Object);
        Click(Screen("OthersStrongestUnionUI"), "Close");
        Click(unions.Select(row => row.Object.Need("JoinBtn"))
            .First(button => button.NeedInChildren<Label>().Text == Localization.Get("word_join")));
        Assert.Equal("3", Screen(Home).xLabel("btn_help/point").Text);

        Click(Screen(Home), "btn_help");
        Click(Screen("StrongestUnionHelpFunctionUI"), "SpeedHelp");
        var help = Screen("StrongestUnionHelpUI");
        Click(help, "HelpAllBtn");
        WaitFor(() => help.xSubObject("Tip").ActiveSelf);
        Assert.Equal((3000, false),
            (Store.GetInt("group.group_gold"), Screen(Home).xSubObject("btn_help/point").ActiveSelf));
        Host.Run(3);
        Click(help, "Close");
        Click(Screen("StrongestUnionHelpFunctionUI"), "Close");

        Click(Screen(Home), "UnionForeignMessageBtn");
        var board = Screen("StrongestUnionDiplomaticMessageUI");
        Request("GroupAction.setGroupMessage", "gid", Union.gid, "msg", "[url='event:x']{0}");
        board.xWidget<TextInput>("words").Text = "[FF0000]Hail";
        Click(board.xSubObject("words_area").Need("btn"));
        WaitFor(() => Said().Count == 3);
        Assert.Equal([Markup.Escape("[url='event:x']{0}"), "Hail"], Said()[1..]);
        Click(board, "Close");

        Click(Screen(Home), "btn_setting");
        Assert.False(Screen(Hub).xSubObject("DissolveUnionBtn").ActiveSelf);
        Click(Screen(Hub), "QuitUnionBtn");
        var question = Screen("StrongestUnionDissolveUI");
        Assert.False(question.xButton("btn").Enabled);
        Click(question, "konw");
        Click(question, "btn");
        WaitFor(() => !Union.isJoinUnion && !IsOpen(Home) && !IsOpen(Hub));

        List<string> Said() =>
            [.. board.Object.GetComponentsInChildren<Label>(includeInactive: false)
                .Where(l => l.Object.Name == "content")
                .Select(l => l.Text)];
    }

    [Fact]
    public void A_founder_accepts_promotes_and_expels()
    {
        UIStrongestUnion.Show();
        Click(Screen("StrongestUnionJoinUI"), "createBtn");
        var form = Screen("CreatStrongestUnionUI");
        (form.xWidget<TextInput>("InputeName").Text, form.xWidget<TextInput>("InputeShortName").Text) =
            ("Oathkeepers", "OAK");
        Click(form, "SelectNoticToggle/2");
        Click(form, "CreatUnionBtn");
        var home = Screen(Home);
        // The advisor greets only those who haven't moved to their allies.
        Assert.False(Union.isMoveCastle);
        // The first seeded lord who is in no alliance applies when he is invited.
        Assert.Contains(Enumerable.Range(1_000_001, 400),
            id => Request("GroupAction.inviteUid", "fidk", $"{id}_1").error == "ok");
        WaitFor(() => home.xSubObject("btn_setting/point").ActiveSelf);

        Click(home, "btn_setting");
        Click(Screen(Hub), "UnionRequestBtn");
        var requests = Screen("StrongestUnionRequestUI");
        Click(requests.xWidget<XList>("list")[0].Object.Need("select"));
        Click(requests, "SureBtn");
        WaitFor(() => home.xLabel("MemberNum").Text == "2/50");
        Click(requests, "Close");
        Click(Screen(Hub), "Close");

        Click(home, "btn_member");
        var members = Screen(Members);
        WaitFor(() => members.xLabel("Member/header/count").Text == "1");
        Click(members, "Member/header");
        Click(members.xWidget<XList>("Member/List")[0].Object.Need("ManagerBtn"));
        Click(Screen("StrongestUnionManagerUI"), "AdjustPostBtn");
        Click(Screen("UnionMemberAdjustUI"), "DeputyLeader");
        Click(Screen("UnionMemberAdjustUI"), "AdjustGradeBtn");
        WaitFor(() => members.xLabel("DeputyUnionLeader/header/count").Text == "1" && !IsOpen("UnionMemberAdjustUI"));
        Assert.True(Screen("StrongestUnionManagerUI").xSubObject("OfficialTitles").ActiveSelf);
        Click(Screen("StrongestUnionManagerUI"), "KickOutUnionBtn");
        Answer("guild_tips17", "word_ok");
        WaitFor(() =>
            members.xLabel("DeputyUnionLeader/header/count").Text == "0" && home.xLabel("MemberNum").Text == "1/50");
        // The alliance's chat has told of both.
        WaitFor(() =>
            Player.GetChatController().GetLines(ChatController.UnionChannel)
                .ConvertAll(static line => line.GetInt("tpId"))
                is [29, 6]);
    }

    [Fact]
    public void Pushes_admit_a_player_and_close_his_screens_when_he_is_expelled()
    {
        // Neither reply reaches the controller, so it knows only what the socket tells.
        Request("GroupAction.join", "gid", "1");
        WaitFor(() => Union.gname != "");
        UIStrongestUnion.Show();
        Click(Screen(Home), "btn_member");
        Screen(Members);

        Player.Need<ZubMsgDispatch>().Dispatch(
            ZubMsgNo.ACK_GROUP_MEMBERS_SYNC,
            JsonTree.Create("type", "3", "memberData", JsonTree.Create("uid", Store.GetString("uidk"))));

        WaitFor(() => !IsOpen(Home) && !IsOpen(Members) && !Union.isJoinUnion);
    }

    [Fact]
    public void Buildings_unlock_by_the_alliance_and_cost_less_with_its_buffs()
    {
        Files.Add("config/union_build.json",
            """{"UB9":{"map_type":8,"need_member":30,"need_build":2,"need_ures":{"UR":1000}}}""");
        ConfigManager.UnloadConfig("union_build");
        Store.SetInt("group.member", 30);
        Store.SetFloat("update_buff.10_u_build_res", 0.1f);
        foreach (var (secondFort, expected) in ((int, int)[])[(1, 0), (2, 1)])
        {
            Store.SetSubJsonTree(
                "groupBuildView",
                JsonTree.Parse($$"""{"flag":[{"mapTp":7,"status":2},{"mapTp":7,"status":{{secondFort}}}]}"""));
            Assert.Equal(expected, Union.CheckUnionBuildingCanBuild("UB9"));
        }
        // 1000 / (1 + the buff's 0.1 + the first flags' 1)
        Assert.Equal(477, Union.getUnionBuildingRes("UB9")!.GetInt("UR"));
    }
}
