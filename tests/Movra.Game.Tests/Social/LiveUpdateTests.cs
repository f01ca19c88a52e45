using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Ui;
using Movra.Server;
using Movra.Server.Tests;

namespace Movra.Game.Tests.Social;

/// <summary>Checks that an open page shows what another player does, just as if the page had been reopened.</summary>
public sealed partial class LiveUpdateTests : PlayerTest
{
    private const string Tech = "U_ROADS", StartData = """
        {"user_info":{"score":{"R":9000000,"W":9000000,"S":9000000}},
         "wall_data":{"traps_list":{"T1":{"sum":900,"hurt":90}}}}
        """;

    private const int MaxReported = 6;

    private readonly TestClient _other;

    public LiveUpdateTests() : base(StartData, "late")
    {
        _other = Task.Run(() => TestClient.SignIn(Server, "other")).Result;
        InTransaction(static tx =>
        {
            var alliance = tx.PlayerOf(1).Alliance!;
            alliance.Admit(tx.PlayerOf(2));
            alliance.SetRank(2, Rank.Leader);
            alliance.SetRank(1, Rank.R4);
            alliance.Settings["wait"] = 0;
            alliance.Tech.Set($"tech_list.{Tech}.exp", alliance.TechRow(Tech).Long("POINT_T"));
            foreach (var (resource, _) in tx.Tables["union_warehouse"])
                alliance.AddStock(resource, 100_000);
            // Stops the warehouse's production, because its amounts would change between two readings of a page.
            alliance.SetYield(resource => -tx.Tables["union_warehouse"][resource].Long("speed"));
        });
        WaitFor(() => Union.status == UnionRank.R4);
    }

    protected override bool HasNpcActivity => false;

    private ZubUnionController Union => Player.GetUnionController();

    public override void Dispose()
    {
        _other.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void An_open_page_shows_what_an_ally_does() => AssertPagesUpdate(
        ("StrongestUnionUI", () =>
            UIStrongestUnion.Show(), RequestByOther("GroupAction.setMessage type=inner&msg=Muster")),
        ("StrongestUnionEditorNoticeUI", static () => UIStrongestUnionEditorNotice.Show("inner"),
            RequestByOther("GroupAction.setMessage type=inner&msg=Scatter")),
        ("StrongestUnionTechUI", UIStrongestUnionTech.Show, StudyForASecond),
        ("StrongestUnionTechRankUI", UIStrongestUnionTechRank.Show,
            RequestByOther("GroupAction.doDonate type=1&d_type=1&tech_id=U_HUNT")),
        ("StrongestUnionTechOperationUI", () => UIStrongestUnionTechOperation.Show("3", Tech),
            RequestByOther($"GroupAction.setRecommendTech tech_id={Tech}&re_tech_type=1")),
        ("StrongestUnionTechOperationUI", () => UIStrongestUnionTechOperation.Show("3", Tech),
            RequestByOther($"GroupAction.techUpgrade tech_id={Tech}")),
        ("UnionWarehouseUI", UIUnionWarehouse.Show,
            () =>
                InTransaction(static tx =>
                    tx.PlayerOf(1).Alliance!.Research("U_MASONS", LordSummary.Of(tx.PlayerOf(2))))),
        ("CheckUnionTitlesUI", UICheckUnionTitles.Show,
            RequestByOther("GroupAction.setGroupTitle fuidk=1_1&title_id=1")),
        ("StrongestUnionMemberUI", () => UIStrongestUnionMember.Show(UIStrongestUnionMember.Manage, Union.gid),
            RequestByOther("GroupAction.cleanGroupTitle fuidk=1_1&title_id=1")),
        ("StrongestUnionRequestUI", UIStrongestUnionRequest.Show, RequestByOther("GroupAction.setWait wait=1")),
        ("StrongestUnionRequestUI", UIStrongestUnionRequest.Show,
            RequestByOther("GroupAction.powerLimitSetting num=500")),
        ("StrongestUnionDiplomaticMessageUI", () => UIStrongestUnionDiplomaticMessage.Show(Union.gid),
            RequestByOther($"GroupAction.setGroupMessage gid={Union.gid}&msg=Hail")),
        ("StrongestUnionWarInfoUI", () => UIStrongestUnionWarInfo.Show(Union.gid), () => InTransaction(CallRally)),
        ("RallyShowUI", () => UIRallyShow.Show(Player.GetWorldController().rallyList[0]),
            () => InTransaction(static tx => JoinRally(tx, FindAlly(tx)))),
        ("StrongestUnionHelpUI", () => UIStrongestUnionHelp.Show(int.MaxValue, false), () => InTransaction(static tx =>
        {
            tx.PlayerOf(1).Alliance!.Data.Remove("asked");
            tx.PlayerOf(1).Alliance!.PushHelpBadge();
        })),
        ("UnionBuildingUI", UIUnionBuilding.Show, () => InTransaction(static tx =>
            Site.Create(tx.PlayerOf(1).Alliance!, tx.Cells.RandomFreePlace(1, tx.Random), "UB1"))),
        ("StrongestUnionWonderUI_new_map", UIStrongestUnionWonder.Show,
            () => InTransaction(static tx => Wonder.Find(tx, 1, "202")!.TransferTo(tx.PlayerOf(1).AllianceId, 2))),
        ("StrongestUnionGiftUI", UIStrongestUnionGift.Show,
            () => InTransaction(static tx => tx.PlayerOf(2).CountDeed(Deed.Recharge, 1))),
        ("BookMarkShowUI", UIBookMarkShow.Show,
            RequestByOther("WorldwarAction.addBookmark k=1&x=300&y=300&name=Ford&type=4")),
        ("StrongestUnionFunctionUI", () => UIStrongestUnionFunction.Show("", "1", "8", Union.group),
            RequestByOther("GroupAction.setGrade fid=1_1&grade=7")),
        ("ImpeachUI", UIImpeach.ShowUI, () =>
            InTransaction(static tx => tx.PlayerOf(1).Alliance!.Impeach(FindAlly(tx)))),
        ("ImmigrationUI", ShowEmigration, () => InTransaction(static tx => JoinRally(tx, 1))),
        ("ImmigrationUI", ShowEmigration, () =>
        {
            RequestByOther("GroupAction.doKick fid=1_1&remain_position=0")();
            // Waits for the army that had joined the rally, because it returns a moment later.
            WaitFor(static () => GlobalManager.main_actor!.GetWorldController().marchQueueList.Count == 0);
        }));

    [Fact]
    public void An_open_page_shows_what_another_lord_does() => AssertPagesUpdate(
        ("FriendListUI", () => UIFriendList.Show(null), Befriend),
        ("FriendListUI", () => UIFriendList.Show(null), RequestByOther("FriendAction.sendFriendGift fuidk=1_1")),
        ("FriendListUI", () => UIFriendList.Show(null), RequestByOther("FriendAction.delFriend fuidk=1_1")),
        ("ChatInfoUI", static () => UIChatInfo.Show(JsonTree.Create("uid", "2_1")), Befriend),
        ("WorldPlayerInteractUI", static () => UIWorldPlayerInteract.Show(JsonTree.Parse(
            """{"lord_data":{"uidk":"2_1","k":1}}""")!), RequestByOther("FriendAction.delFriend fuidk=1_1")),
        ("HallowsUI", UIHallow.Show, () => InTransaction(static tx =>
            Hallows.Capture(tx.PlayerOf(1), tx.PlayerOf(Hallows.HoldersIn(tx, 1).Long("HALLOWS_2"))))),
        ("LordMainInfoViewUI", () => UILordMainInfoView.Show("Attr"),
            () => InTransaction(static tx => Throne.SetTitle(tx.PlayerOf(1), 3))),
        ("BarracksBuildingInfoUI", static () =>
            ZubCityController.ShowBuildUpgradePanel("41"), ResearchAllianceTech("U_MASONS")),
        ("TechnologyTechItemUI", static () =>
            UITechnologyTechItem.TryShow("BUILDERS", "20"), ResearchAllianceTech("U_SCHOLARS")),
        ("TrainingSoldierUI", static () => UITrainingSoldier.Show("41"), ResearchAllianceTech("U_DRILL")),
        ("PrisonUI", () => UIPrison.Show(""),
            () => InTransaction(static tx => new Prison(tx.PlayerOf(1)).Imprison(tx.PlayerOf(2)))),
        ("PrisonUI", () => UIPrison.Show(""), RequestByOther("WorldwarAction.prisonReward num=500")),
        ("ArenaNewUI", static () => UIArenaNew.Show(1), LoseInArena),
        ("ArenaReportUI", static () => UIArenaReport.Show(1), LoseInArena),
        ("WatchTowerWarningUI", ShowTower, () => InTransaction(static tx =>
        {
            var enemy = tx.PlayerOf(
                tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 AND castle = 7 LIMIT 1")[0].Id);
            tx.Marches.Send(enemy, MarchType.Attack, tx.PlayerOf(1).Place, Army.FromSpareSoldiers(enemy, 100));
        })),
        ("WatchTowerWarningUI", ShowTower, () => InTransaction(static tx =>
            tx.Marches.SendHome(tx.Marches.HeadingFor(tx.PlayerOf(1).Place).Single()))),
        ("EmailUI", () =>
            UIEmail.Show(MailTab.Personal), RequestByOther("MailAction.writeMail fidk=1_1&tp=1&content=Hail")),
        ("SupportLegionUI", () => UISupportLegion.Show("24"), () => InTransaction(static tx =>
        {
            var (host, ally) = (tx.PlayerOf(1), tx.PlayerOf(2));
            var march = tx.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.FromSpareSoldiers(ally, 100));
            tx.Marches.PlaceOn(march, march.Handler, tx.Cells.At(host.Place));
        })),
        ("StationLegionsUI", () => Player.GetWorldController().ReqEmbassyHelp(
            Union, static answer => UIStationLegions.Show(answer.ps)), () => InTransaction(static tx =>
        {
            var (host, ally) = (tx.PlayerOf(1), tx.PlayerOf(2));
            var march = tx.Marches.Send(ally, MarchType.Garrison, host.Place, Army.FromSpareSoldiers(ally, 100));
            tx.Marches.PlaceOn(march, march.Handler, tx.Cells.At(host.Place));
        })));

    [Fact]
    public void A_new_letter_does_not_scroll_the_list()
    {
        for (var letter = 0; letter < 30; letter++)
            InTransaction(static tx => Mailbox.Notify(tx, 1, "letter_day_missed"));
        UIEmail.Show((int)MailKind.System);
        Screen("EmailUI");
        WaitForUpdates();
        ViewState.ScrollToMiddle("EmailUI");
        var before = PositionOfOldest();
        InTransaction(static tx => Mailbox.Notify(tx, 1, "letter_day_missed"));
        WaitForUpdates();
        Assert.Equal(before, PositionOfOldest(), 0.001f);

        static float PositionOfOldest() =>
            UIMgr.instance.GetUI("EmailUI")!.List("mails").Last().Object.GetPosition().Y;
    }

    [Fact]
    public void An_open_panel_of_the_map_shows_what_happens_there()
    {
        var wonder = InTransaction(static tx => Wonder.Find(tx, 1, "202")!.Place);
        LookAt(wonder);
        AssertPagesUpdate(
            ("WonderCastleUI", () => UIWonderCastle.Show(LookAt(wonder)), TakenBy(Lords.FirstNpcId)),
            ("WonderDetailUI", () => UIWonderDetail.Show(1, 202), TakenBy(2)));

        var farm = InTransaction(static tx =>
            Site.Create(tx.PlayerOf(1).Alliance!, tx.Cells.RandomFreePlace(1, tx.Random), "UB3").Place);
        var site = LookAt(farm);
        Player.GetWorldController().ReqGetMapGridDetail(
            1, farm.X, farm.Y, Union, MAP_TP.RES, e => MapPanels.ShowFor(site, e.ps));
        Screen(UIUnionBuildingOperation.Screen);
        InTransaction(tx =>
        {
            var rising = Site.At(tx, farm)!;
            rising.Hp = rising.MaxHp;
            rising.Update();
        });
        WaitFor(() => IsOpen("WorldResourcesMineUI") && !IsOpen(UIUnionBuildingOperation.Screen));

        Action TakenBy(long lord) =>
            () => InTransaction(tx => Wonder.Find(tx, 1, "202")!.TransferTo(tx.PlayerOf(lord).AllianceId, lord));
    }

    [Fact]
    public void An_expelled_member_sees_only_the_message_about_the_expulsion()
    {
        UIStrongestUnionHelp.Show(int.MaxValue, false);
        Screen("StrongestUnionHelpUI");
        UIStrongestUnionRequest.Show();
        Screen("StrongestUnionRequestUI");
        RequestByOther("GroupAction.doKick fid=1_1")();
        WaitForMessage("mail_function_19");
        WaitForUpdates();
        Assert.False(IsOpen("StrongestUnionHelpUI") || IsOpen("StrongestUnionRequestUI"));
        Assert.Equal(Localization.Get("mail_function_19"), Assert.Single(
            UIMgr.instance.GetUI("AutoHiddenMessageUI")!.GetComponentsInChildren<Label>(includeInactive: false)).Text);
    }

    [Fact]
    public void A_page_keeps_the_players_choice_and_updates_its_price_after_research()
    {
        InTransaction(static tx => Attack(tx, 100_000));
        foreach (var (page, open, tech, level) in (ReadOnlySpan<(string, Action, string, int)>)
        [
            ("TrainingSoldierUI", static () => UITrainingSoldier.Show("41"), "DRILL", 0),
            ("SoldierUpgradeUI", static () => UISoldierUpgrade.Show("41", "S6", "S11", (100, 100, 100)), "DRILL", 10),
            ("TrapWorkShopUI", static () => UITrapWorkShop.Show("T1", "900", 2000), "TRAPS", 0),
            ("HospitalCureSoldierUI", static () => UIHospitalCureSoldier.Show(""), "MEDICINE", 0),
        ])
        {
            var before = OpenAndFill(page, open);
            InTransaction(tx =>
            {
                tx.PlayerOf(1).Data.Set("techView.tech." + tech, level);
                tx.PlayerOf(1).Recalculate();
            });
            WaitForUpdates();
            var seen = ReadWidgets(page);
            Assert.NotEqual(before, seen);
            UIMgr.instance.CloseUI(page);
            Host.Run(0.5f);
            Assert.Equal(OpenAndFill(page, open), seen);
            UIMgr.instance.CloseUI(page);
            Host.Run(0.5f);
        }

        List<string> OpenAndFill(string page, Action open)
        {
            open();
            Screen(page);
            ViewState.FillInputsAndScroll(page);
            WaitForUpdates();
            return ReadWidgets(page);
        }
    }

    [Fact]
    public void Ticked_list_rows_stay_ticked_when_members_or_applicants_come_and_go()
    {
        using var clock = new ManualClock { UtcNow = DateTimeOffset.UtcNow };
        var away = InTransaction(static tx =>
        {
            var alliance = tx.PlayerOf(1).Alliance!;
            var idle = alliance.Members.Where(member => member.Id > 2 && alliance.RankOf(member.Id) < Rank.R4)
                .Take(3).Select(static member => member with { Castle = 5, Seen = 0 }).ToList();
            idle.ForEach(tx.Lords.Write);
            return idle;
        });
        Union.GetUnionMemberPostInfo(
            Union.gid, reply => UIStrongestUnionMemberFire.Show(reply.GetSubJsonTreeList("member")));
        var page = Screen("StrongestUnionMemberFireUI");
        var list = page.xWidget<XList>("list");
        var count = list.count;
        Click(list[0].Object.Need("selected"));
        var ticks = Ticks("name", "selected");
        RequestByOther($"GroupAction.doKick fid={away[1].Uidk}")();
        WaitFor(() => list.count == count - 1);
        InTransaction(tx => tx.Lords.Write(away[2] with { Seen = tx.Now }));
        clock.Advance(61);
        WaitFor(() => list.count == count - 2);
        Assert.Equal(
            ticks.Where(tick => tick.Name != away[1].Name && tick.Name != away[2].Name), Ticks("name", "selected"));
        UIMgr.instance.CloseUI("StrongestUnionMemberFireUI");

        RequestByOther("GroupAction.setWait wait=1")();
        Apply(2);
        UIStrongestUnionRequest.Show();
        list = Screen("StrongestUnionRequestUI").xWidget<XList>("list");
        Click(list[0].Object.Need("select"));
        ticks = Ticks("PlayerName", "select");
        Apply(1);
        WaitFor(() => list.count == 3);
        Assert.Equal([true, false, false], Ticks("PlayerName", "select").Select(static tick => tick.IsTicked));
        Assert.Equal(ticks, Ticks("PlayerName", "select").Take(2));

        List<(string Name, bool IsTicked)> Ticks(string name, string box) => [.. list.Select(row =>
            (row.Object.GetWidget<Label>(name).Text, row.Object.GetWidget<Toggle>(box).Value))];

        void Apply(int applicantCount) => InTransaction(tx =>
        {
            var alliance = tx.PlayerOf(1).Alliance!;
            foreach (var lord in tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 10")
                .Where(lord => !alliance.Applications.ContainsKey($"{lord.Id}")).Take(applicantCount).ToList())
                alliance.Apply(tx.PlayerOf(lord.Id));
        });
    }

    [Fact]
    public void A_leader_sees_what_the_other_leader_does_about_a_merger()
    {
        var own = LeadOtherAlliance();
        var (other, letter) = InTransaction(static tx =>
        {
            Propose(tx, 2, 1);
            var alliance = tx.PlayerOf(2).Alliance!;
            return (alliance.Id, $"{alliance.Proposal.Long("letters.other")}");
        });
        AssertPagesUpdate(("ReadUnionMergeEmailUI", () => UIReadLetterEmail.Show(letter, MailTab.Personal, null),
            RequestByOther($"GroupAction.cancelMerge gid={own}")));

        InTransaction(static tx => Propose(tx, 1, 2));
        AssertPagesUpdate(
            ("UnionMergeApplyUI", () => OpenProposal(other), RequestByOther($"GroupAction.refuseMerge gid={own}")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_leader_reads_that_his_merger_proposal_was_accepted(bool keepsName)
    {
        var own = LeadOtherAlliance();
        var other = InTransaction(tx =>
        {
            foreach (var member in tx.PlayerOf(1).Alliance!.Members.Where(static member => member.Id > 2).ToList())
                tx.PlayerOf(1).Alliance!.Remove(tx.PlayerOf(member.Id), byHimself: true);
            tx.PlayerOf(2).Alliance!.Settings["merge_open"] = 1;
            Propose(tx, 1, 2, keepsName);
            return tx.PlayerOf(2).AllianceId;
        });
        OpenProposal(other);
        Screen("UnionMergeApplyUI");
        RequestByOther($"GroupAction.agreeMerger gid={own}")();
        WaitForMessage("msg_combination_P");
        Assert.False(IsOpen("UnionMergeApplyUI"));
    }

    [Fact]
    public void A_leader_who_loses_his_rank_after_proposing_a_merger_is_told()
    {
        LeadOtherAlliance();
        OpenProposal(InTransaction(static tx =>
        {
            Propose(tx, 1, 2);
            return tx.PlayerOf(2).AllianceId;
        }));
        Screen("UnionMergeApplyUI");
        InTransaction(static tx =>
        {
            var alliance = tx.PlayerOf(1).Alliance!;
            alliance.SetRank(alliance.Members.First(static member => member.Id != 1).Id, Rank.Leader);
        });
        WaitForMessage("msg_code_208");
    }

    [Fact]
    public void A_captured_lord_sees_the_capture_and_his_captors_demands()
    {
        AssertPagesUpdate(
            ("SelectArmyToMarchUI", static () => UISelectArmyToMarch.Show(
                MARCH_TP.MARCH_TP_ATK_PLAYER, MapRecords.CreatePosition(1, 100, 100), static _ => { }), Capture),
            ("PrisonInfoUI", () =>
                UIPrisonInfo.Show(null), RequestByOther("WorldwarAction.prisonRansom uid=1&num=500")),
            ("SelectHeroToPlayUI", static () => UISelectHeroToPlay.Show(
                true, true, null, MARCH_TP.MARCH_TP_ATK_PLAYER, 0),
                RequestByOther("WorldwarAction.prisonRelease uid=1_1")));

        void Capture() => InTransaction(static tx => new Prison(tx.PlayerOf(2)).Imprison(tx.PlayerOf(1)));
    }

    [Fact]
    public void A_hero_who_leaves_with_another_army_is_deselected()
    {
        var heroes = Player.GetHeroController().GetOwnHeros(static _ => true).Take(3)
            .Select(static hero => hero.GetString("id")).ToList();
        JsonTree? sent = null;
        UISelectArmyToMarch.Show(MARCH_TP.MARCH_TP_ATK_PLAYER, MapRecords.CreatePosition(1, 100, 100), army =>
            sent = army,
            UISelectArmyToMarch.CreateHeroSelection(UISelectArmyToMarch.ManualSelection, heroes));
        var page = Screen(UISelectArmyToMarch.Screen);
        Click(page, "SelectSoldier");
        Click(page, "HeroView/HeroList/1/touch");
        Screen(UISelectHeroToPlay.Screen);

        InTransaction(tx => tx.Marches.Send(tx.PlayerOf(1), MarchType.Camp, tx.Cells.RandomFreePlace(1, tx.Random),
            Army.FromSpareSoldiers(tx.PlayerOf(1), 100)! with { Heroes = [heroes[1]] }));
        WaitForUpdates();
        Assert.Equal([heroes[0], heroes[2]], UISelectHeroToPlay.selectToPlayHero.Keys);
        UIMgr.instance.CloseUI(UISelectHeroToPlay.Screen);
        Click(page, "BattleBtn");
        Assert.Equal([heroes[0], heroes[2]],
            sent!.GetSubJsonTreeList("hero").Select(static hero => hero.GetString("k")));
    }

    [Fact]
    public void The_page_to_speed_up_an_army_ignores_other_armies()
    {
        InTransaction(CallRally);
        InTransaction(static tx => JoinRally(tx, 1));
        WaitFor(() => Player.GetWorldController().marchQueueList.Count == 1);
        UISpeedMarch.Show(Player.GetWorldController().marchQueueList[0].GetString("marchId"));
        Screen("SpeedMarchUI");

        InTransaction(static tx => tx.Marches.SpeedUp(JoinRally(tx, FindAlly(tx)), 1));
        WaitForUpdates();
        Assert.True(IsOpen("SpeedMarchUI"));

        InTransaction(static tx => tx.Marches.Stay(tx.Marches.Of(1)[0]));
        WaitFor(() => !IsOpen("SpeedMarchUI"));
    }

    [Fact]
    public void A_player_can_join_by_invitation_and_acceptance_closes_the_list_of_alliances()
    {
        var gid = Union.gid;
        RequestByOther("GroupAction.setWait wait=1")();
        InTransaction(static tx => Chat.Post(tx.PlayerOf(2), Chat.Union, "Hail", ""));
        UIChat.ShowUnion();
        var chat = Screen("ChatUI");
        WaitFor(ShowsAllysMessage);
        RequestByOther("GroupAction.doKick fid=1_1")();
        WaitFor(() => !Union.isJoinUnion
            && chat.xWidget<UIToggleEx>("Tabs").currentTab!.Name == $"{ChatController.WorldChannel}");
        RequestByOther("GroupAction.inviteUid fidk=1_1")();
        UIEmail.Show((int)MailKind.System);
        Click(Screen("EmailUI").xWidget<XList>("mails")[0].Object);
        Click(Screen("ReadLetterEmailUI"), "GoBtn");
        Click(Screen(UIOthersStrongestUnion.Screen), "JoinBtn");
        WaitFor(() => Union.gid == gid && !IsOpen(UIOthersStrongestUnion.Screen));
        UIChat.ShowUnion();
        WaitFor(ShowsAllysMessage);

        Union.QuitUnion(null);
        WaitFor(() => !Union.isJoinUnion);
        UIStrongestUnionJoin.Show(false);
        Screen("StrongestUnionJoinUI");
        Request("GroupAction.join", "gid", gid);
        RequestByOther("GroupAction.agreeJoin fid_arr=1_1")();
        WaitFor(() => Union.gid == gid && !IsOpen("StrongestUnionJoinUI"));

        static bool ShowsAllysMessage() =>
            ReadWidgets("ChatUI").Exists(static part => part.Contains("Hail", StringComparison.Ordinal));
    }

    private void Befriend()
    {
        GlobalManager.requestMgr.Request(
            "FriendAction.friendApply", JsonTree.Create("fuidk", "2_1"), null, showLoading: false);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        RequestByOther("FriendAction.agreeApply fuidk=1_1")();
    }

    /// <summary>
    /// Makes the player the leader of a different alliance from the other player's, and returns the alliance's id.
    /// </summary>
    private long LeadOtherAlliance()
    {
        var own = InTransaction(static tx =>
        {
            var rival = tx.Lords.Where("alliance NOT IN (0, @0) LIMIT 1", tx.PlayerOf(2).AllianceId)[0];
            var alliance = tx.PlayerOf(rival.Id).Alliance!;
            alliance.Admit(tx.PlayerOf(1));
            alliance.SetRank(1, Rank.Leader);
            return alliance.Id;
        });
        WaitFor(() => Union.gid == $"{own}" && Union.status == UnionRank.Leader);
        return own;
    }

    private static void Propose(Transaction tx, long from, long to, bool keepsName = true) =>
        tx.PlayerOf(from).Alliance!.Propose(tx.PlayerOf(to).Alliance!, keepsLeader: true, keepsName);

    private void OpenProposal(long other) => Union.GetJoinUnionListSearchInfo($"{other}", found =>
        Union.RequestMergeUnionViewInfo($"{other}", new XUIEventCallback(Union, view =>
            UIUnionMergeApply.Show(view, found.GetSubJsonTree("group")))));

    private Action ResearchAllianceTech(string tech) => () => InTransaction(tx =>
    {
        tx.PlayerOf(1).Alliance!.Tech.Set($"tech_list.{tech}.lv", 10);
        tx.PlayerOf(1).Recalculate();
    });

    private void StudyForASecond()
    {
        var end = InTransaction(static tx =>
        {
            var alliance = tx.PlayerOf(1).Alliance!;
            alliance.Tech.Remove("up_tech_time");
            alliance.Research("U_THRIFT", LordSummary.Of(tx.PlayerOf(2)));
            alliance.Tech["up_tech_time"] = tx.Now + 2;
            return tx.Now + 2;
        });
        WaitFor(() => TimeMgr.instance.GetTimeStamp() > end);
    }

    /// <summary>
    /// Returns the map cell at a position. Moves the map there if the client doesn't know the cell yet.
    /// </summary>
    private JsonTree LookAt(Place place)
    {
        JsonTree? Cell() => Player.GetWorldController().GetMapGridData(place.Kingdom, place.X, place.Y);
        if (Cell() == null)
        {
            UIMain.Show(false);
            UIWorldMap.ShowAndMove(place.X, place.Y, false, 0, null, null, true);
            WaitFor(() => Cell() != null);
        }
        return Cell()!;
    }

    /// <summary>
    /// Lets the other player defeat this one in the arena. No push reports the defeat, but the page reloads every
    /// minute, so the clock moves on by a minute.
    /// </summary>
    private void LoseInArena()
    {
        InTransaction(static tx =>
        {
            var other = new Arena(tx.PlayerOf(2));
            other.Enter();
            other.State["against"] = 1;
            other.EndFight(isWon: true, null);
        });
        TimeMgr.instance.SyncServerTime(XDateEx.UnixTimeStampToDateTime(TimeMgr.instance.GetTimeStamp() + 62));
        Host.Run(1);
    }

    private static void ShowEmigration() =>
        UIImmigration.Show(JsonTree.Create("k", 2, "x", 100, "y", 100, "itemId", "TRANSFER_IMMIGRANT"));

    private static void ShowTower() => UIWatchTowerWarning.Show("3", default, false);

    private static void CallRally(Transaction tx) => tx.Marches.Send(
        tx.PlayerOf(2), MarchType.Rally, tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 1")[0].Place,
        Army.FromSpareSoldiers(tx.PlayerOf(2), 100), new JsonObject { ["lastTime"] = 300, ["onTime"] = 1 });

    private static March JoinRally(Transaction tx, long lord)
    {
        var rally = Rally.All(tx).Single();
        return tx.Marches.Send(
            tx.PlayerOf(lord), MarchType.JoinRally, rally.Leader.Target, Army.FromSpareSoldiers(tx.PlayerOf(lord), 100),
            new JsonObject { ["massId"] = rally.Id });
    }

    private static long FindAlly(Transaction tx) =>
        tx.Lords.Where("alliance = @0 AND id > 2", tx.PlayerOf(1).AllianceId)[0].Id;

    /// <summary>
    /// Returns an action in which the other player sends a request, such as "GroupAction.setWait wait=1".
    /// </summary>
    private Action RequestByOther(string request) => () =>
    {
        (string, object)[] form =
            [.. request.Split(' ')[1].Split('&').Select(field => field.Split('='))
                .Select(pair => (pair[0], (object)pair[1]))];
        Task.Run(() => _other.Ok(request.Split(' ')[0], form)).Wait();
    };

    private void AssertPagesUpdate(params (string Page, Action Open, Action Deed)[] cases)
    {
        var stale = cases.SelectMany(each => FindOutdated(each.Page, each.Open, each.Deed)).ToList();
        Assert.True(stale.Count == 0, string.Join('\n', stale));
    }

    /// <summary>
    /// Opens a page, does something, and reopens the page. Returns what the open page had failed to update, which lists
    /// the update scrolled, and whether it interrupted the player's drag.
    /// </summary>
    private List<string> FindOutdated(string page, Action open, Action change)
    {
        var before = OpenAndRead();
        ViewState.ScrollToMiddle(page);
        WaitForUpdates();
        var scrollPositions = ViewState.ScrollPositions(page);
        PointerEvents.Current.Move(default);
        PointerEvents.Current.Press();
        change();
        WaitForUpdates();
        var isDragInterrupted = !PointerEvents.Current.Touch.IsPressed;
        PointerEvents.Current.Cancel();
        var changedPositions = ViewState.FindChanges(scrollPositions, ViewState.ScrollPositions(page)).ToList();
        ViewState.ScrollToStart(page);
        Host.Run(0.2f);
        var updated = ReadWidgets(page);
        UIMgr.instance.CloseUI(page);
        Host.Run(0.5f);
        var reopened = OpenAndRead();
        UIMgr.instance.CloseUI(page);
        Host.Run(0.5f);
        return before.SequenceEqual(reopened) ? [$"{page} looks the same before and after the change"]
            : [.. reopened.Except(updated).Select(static line => "lacks " + line)
                .Concat(updated.Except(reopened).Select(static line => "still has " + line))
                .Concat(changedPositions)
                .Concat(isDragInterrupted ? [page + " interrupts the player's drag"] : [])
                .Take(MaxReported)];

        List<string> OpenAndRead()
        {
            open();
            Screen(page);
            WaitForUpdates();
            return ReadWidgets(page);
        }
    }

    /// <summary>
    /// Runs until the client has received all pushes, and the replies to requests that they triggered.
    /// </summary>
    private void WaitForUpdates()
    {
        for (var i = 0; i < 2; i++)
        {
            var world = Player.GetWorldController();
            world.ReqMarchQueueData();
            WaitFor(() => !world.isQueueAwaited && !GlobalManager.requestMgr.isBusy);
            Host.Run(0.5f);
        }
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Host.Run(0.1f);
    }

    /// <summary>
    /// Returns the state of each widget: its image, its text without times, and whether it is grey or ticked.
    /// </summary>
    private static List<string> ReadWidgets(string page) =>
    [
        .. UIMgr.instance.GetUI(page)!.GetComponentsInChildren<Widget>(includeInactive: false).Select(static widget =>
            $"{widget.Object.Path} {(widget as Sprite)?.Image} {Time().Replace((widget as Label)?.Text ?? "", "")} {widget.Grey}"
            + $" {widget.Object.GetComponent<Toggle>()?.Value}"),
    ];

    [GeneratedRegex(@"(\d+d )?\d+:\d\d(:\d\d)?|\d+ seconds?")]
    private static partial Regex Time();
}
