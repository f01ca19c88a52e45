using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Ui;
using Movra.Server;
using Movra.Server.Tests;

namespace Movra.Game.Tests.Social;

/// <summary>
/// Two lords on one server. What one does, the other sees on the page that he has open, as if he opened it anew.
/// </summary>
public sealed partial class LiveUpdateTests : PlayerTest
{
    private const string Tech = "U_ROADS", Rich = """
        {"user_info":{"score":{"R":9000000,"W":9000000,"S":9000000}},
         "wall_data":{"traps_list":{"T1":{"sum":900,"hurt":90}}}}
        """;

    private const int MostTold = 6;

    private readonly TestClient _other;

    public LiveUpdateTests() : base(Rich, "late")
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
            // What grows by itself differs with each look.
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
    public void An_open_page_shows_what_an_ally_does() => AssertFollowed(
        ("StrongestUnionUI", () => UIStrongestUnion.Show(), By("GroupAction.setMessage type=inner&msg=Muster")),
        ("StrongestUnionEditorNoticeUI", static () => UIStrongestUnionEditorNotice.Show("inner"),
            By("GroupAction.setMessage type=inner&msg=Scatter")),
        ("StrongestUnionTechUI", UIStrongestUnionTech.Show, StudyForASecond),
        ("StrongestUnionTechRankUI", UIStrongestUnionTechRank.Show,
            By("GroupAction.doDonate type=1&d_type=1&tech_id=U_HUNT")),
        ("StrongestUnionTechOperationUI", () => UIStrongestUnionTechOperation.Show("3", Tech),
            By($"GroupAction.setRecommendTech tech_id={Tech}&re_tech_type=1")),
        ("StrongestUnionTechOperationUI", () => UIStrongestUnionTechOperation.Show("3", Tech),
            By($"GroupAction.techUpgrade tech_id={Tech}")),
        ("UnionWarehouseUI", UIUnionWarehouse.Show,
            () =>
                InTransaction(static tx => tx.PlayerOf(1).Alliance!.Study("U_MASONS", LordSummary.Of(tx.PlayerOf(2))))),
        ("CheckUnionTitlesUI", UICheckUnionTitles.Show, By("GroupAction.setGroupTitle fuidk=1_1&title_id=1")),
        ("StrongestUnionMemberUI", () => UIStrongestUnionMember.Show(UIStrongestUnionMember.Manage, Union.gid),
            By("GroupAction.cleanGroupTitle fuidk=1_1&title_id=1")),
        ("StrongestUnionRequestUI", UIStrongestUnionRequest.Show, By("GroupAction.setWait wait=1")),
        ("StrongestUnionRequestUI", UIStrongestUnionRequest.Show, By("GroupAction.powerLimitSetting num=500")),
        ("StrongestUnionDiplomaticMessageUI", () => UIStrongestUnionDiplomaticMessage.Show(Union.gid),
            By($"GroupAction.setGroupMessage gid={Union.gid}&msg=Hail")),
        ("StrongestUnionWarInfoUI", () => UIStrongestUnionWarInfo.Show(Union.gid), () => InTransaction(CallRally)),
        ("RallyShowUI", () => UIRallyShow.Show(Player.GetWorldController().rallyList[0]),
            () => InTransaction(static tx => JoinRally(tx, Ally(tx)))),
        ("StrongestUnionHelpUI", () => UIStrongestUnionHelp.Show(int.MaxValue, false), () => InTransaction(static tx =>
        {
            tx.PlayerOf(1).Alliance!.Data.Remove("asked");
            tx.PlayerOf(1).Alliance!.TipHelp();
        })),
        ("UnionBuildingUI", UIUnionBuilding.Show, () => InTransaction(static tx =>
            Site.Create(tx.PlayerOf(1).Alliance!, tx.Cells.FreePlace(1, tx.Random), "UB1"))),
        ("StrongestUnionWonderUI_new_map", UIStrongestUnionWonder.Show,
            () => InTransaction(static tx => Wonder.Find(tx, 1, "202")!.TransferTo(tx.PlayerOf(1).AllianceId, 2))),
        ("StrongestUnionGiftUI", UIStrongestUnionGift.Show,
            () => InTransaction(static tx => tx.PlayerOf(2).CountDeed(Deed.Recharge, 1))),
        ("BookMarkShowUI", UIBookMarkShow.Show, By("WorldwarAction.addBookmark k=1&x=300&y=300&name=Ford&type=4")),
        ("StrongestUnionFunctionUI", () => UIStrongestUnionFunction.Show("", "1", "8", Union.group),
            By("GroupAction.setGrade fid=1_1&grade=7")),
        ("ImpeachUI", UIImpeach.ShowUI, () => InTransaction(static tx => tx.PlayerOf(1).Alliance!.Impeach(Ally(tx)))),
        ("ImmigrationUI", ShowEmigration, () => InTransaction(static tx => JoinRally(tx, 1))),
        ("ImmigrationUI", ShowEmigration, () =>
        {
            By("GroupAction.doKick fid=1_1&remain_position=0")();
            // The army that had joined the rally comes home a moment later.
            WaitFor(static () => GlobalManager.main_actor!.GetWorldController().marchQueueList.Count == 0);
        }));

    [Fact]
    public void An_open_page_shows_what_another_lord_does() => AssertFollowed(
        ("FriendListUI", () => UIFriendList.Show(null), Befriend),
        ("FriendListUI", () => UIFriendList.Show(null), By("FriendAction.sendFriendGift fuidk=1_1")),
        ("FriendListUI", () => UIFriendList.Show(null), By("FriendAction.delFriend fuidk=1_1")),
        ("ChatInfoUI", static () => UIChatInfo.Show(JsonTree.Create("uid", "2_1")), Befriend),
        ("WorldPlayerInteractUI", static () => UIWorldPlayerInteract.Show(JsonTree.Parse(
            """{"lord_data":{"uidk":"2_1","k":1}}""")!), By("FriendAction.delFriend fuidk=1_1")),
        ("HallowsUI", UIHallow.Show, () => InTransaction(static tx =>
            Hallows.Capture(tx.PlayerOf(1), tx.PlayerOf(Hallows.In(tx, 1).Long("HALLOWS_2"))))),
        ("LordMainInfoViewUI", () => UILordMainInfoView.Show("Attr"),
            () => InTransaction(static tx => Throne.SetTitle(tx.PlayerOf(1), 3))),
        ("BarracksBuildingInfoUI", static () => ZubCityController.ShowBuildUpgradePanel("41"), Learn("U_MASONS")),
        ("TechnologyTechItemUI", static () => UITechnologyTechItem.TryShow("BUILDERS", "20"), Learn("U_SCHOLARS")),
        ("TrainingSoldierUI", static () => UITrainingSoldier.Show("41"), Learn("U_DRILL")),
        ("PrisonUI", () => UIPrison.Show(""),
            () => InTransaction(static tx => new Prison(tx.PlayerOf(1)).Take(tx.PlayerOf(2)))),
        ("PrisonUI", () => UIPrison.Show(""), By("WorldwarAction.prisonReward num=500")),
        ("ArenaNewUI", static () => UIArenaNew.Show(1), LoseInArena),
        ("ArenaReportUI", static () => UIArenaReport.Show(1), LoseInArena),
        ("WatchTowerWarningUI", ShowTower, () => InTransaction(static tx =>
        {
            var enemy = tx.PlayerOf(
                tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 AND castle = 7 LIMIT 1")[0].Id);
            tx.Marches.Send(enemy, MarchType.Attack, tx.PlayerOf(1).Place, Army.Spare(enemy, 100));
        })),
        ("WatchTowerWarningUI", ShowTower, () => InTransaction(static tx =>
            tx.Marches.SendHome(tx.Marches.HeadingFor(tx.PlayerOf(1).Place).Single()))),
        ("EmailUI", () => UIEmail.Show(MailTab.Personal), By("MailAction.writeMail fidk=1_1&tp=1&content=Hail")),
        ("SupportLegionUI", () => UISupportLegion.Show("24"), () => InTransaction(static tx =>
        {
            var (host, ally) = (tx.PlayerOf(1), tx.PlayerOf(2));
            var march = tx.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.Spare(ally, 100));
            tx.Marches.Settle(march, march.Handler, tx.Cells.At(host.Place));
        })),
        ("StationLegionsUI", () => Player.GetWorldController().ReqEmbassyHelp(
            Union, static answer => UIStationLegions.Show(answer.ps)), () => InTransaction(static tx =>
        {
            var (host, ally) = (tx.PlayerOf(1), tx.PlayerOf(2));
            var march = tx.Marches.Send(ally, MarchType.Garrison, host.Place, Army.Spare(ally, 100));
            tx.Marches.Settle(march, march.Handler, tx.Cells.At(host.Place));
        })));

    [Fact]
    public void A_letter_that_arrives_does_not_move_those_that_the_player_looks_at()
    {
        for (var letter = 0; letter < 30; letter++)
            InTransaction(static tx => Mailbox.Notify(tx, 1, "letter_day_missed"));
        UIEmail.Show((int)MailKind.System);
        Screen("EmailUI");
        Settle();
        ViewState.Scroll("EmailUI");
        var before = PlaceOfOldest();
        InTransaction(static tx => Mailbox.Notify(tx, 1, "letter_day_missed"));
        Settle();
        Assert.Equal(before, PlaceOfOldest(), 0.001f);

        static float PlaceOfOldest() =>
            UIMgr.instance.GetUI("EmailUI")!.List("mails").Last().Object.GetPosition().Y;
    }

    [Fact]
    public void An_open_panel_of_the_map_shows_what_happens_there()
    {
        var wonder = InTransaction(static tx => Wonder.Find(tx, 1, "202")!.Place);
        LookAt(wonder);
        AssertFollowed(
            ("WonderCastleUI", () => UIWonderCastle.Show(LookAt(wonder)), TakenBy(Lords.FirstNpcId)),
            ("WonderDetailUI", () => UIWonderDetail.Show(1, 202), TakenBy(2)));

        var farm = InTransaction(static tx =>
            Site.Create(tx.PlayerOf(1).Alliance!, tx.Cells.FreePlace(1, tx.Random), "UB3").Place);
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
    public void Who_is_expelled_reads_that_and_no_refusals()
    {
        UIStrongestUnionHelp.Show(int.MaxValue, false);
        Screen("StrongestUnionHelpUI");
        UIStrongestUnionRequest.Show();
        Screen("StrongestUnionRequestUI");
        By("GroupAction.doKick fid=1_1")();
        WaitForMessage("mail_function_19");
        Settle();
        Assert.False(IsOpen("StrongestUnionHelpUI") || IsOpen("StrongestUnionRequestUI"));
        Assert.Equal(Localization.Get("mail_function_19"), Assert.Single(
            UIMgr.instance.GetUI("AutoHiddenMessageUI")!.GetComponentsInChildren<Label>(includeInactive: false)).Text);
    }

    [Fact]
    public void What_a_player_has_chosen_stays_and_tells_the_price_that_studies_give_it()
    {
        InTransaction(static tx => Attack(tx, 100_000));
        foreach (var (page, open, study, level) in (ReadOnlySpan<(string, Action, string, int)>)
        [
            ("TrainingSoldierUI", static () => UITrainingSoldier.Show("41"), "DRILL", 0),
            ("SoldierUpgradeUI", static () => UISoldierUpgrade.Show("41", "S6", "S11", (100, 100, 100)), "DRILL", 10),
            ("TrapWorkShopUI", static () => UITrapWorkShop.Show("T1", "900", 2000), "TRAPS", 0),
            ("HospitalCureSoldierUI", static () => UIHospitalCureSoldier.Show(""), "MEDICINE", 0),
        ])
        {
            var before = Choose(page, open);
            InTransaction(tx =>
            {
                tx.PlayerOf(1).Data.Set("techView.tech." + study, level);
                tx.PlayerOf(1).Recalculate();
            });
            Settle();
            var seen = Read(page);
            Assert.NotEqual(before, seen);
            UIMgr.instance.CloseUI(page);
            Host.Run(0.5f);
            Assert.Equal(Choose(page, open), seen);
            UIMgr.instance.CloseUI(page);
            Host.Run(0.5f);
        }

        List<string> Choose(string page, Action open)
        {
            open();
            Screen(page);
            ViewState.Fill(page);
            Settle();
            return Read(page);
        }
    }

    [Fact]
    public void What_an_officer_has_ticked_stays_while_members_and_applicants_come_and_go()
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
        By($"GroupAction.doKick fid={away[1].Uidk}")();
        WaitFor(() => list.count == count - 1);
        InTransaction(tx => tx.Lords.Write(away[2] with { Seen = tx.Now }));
        clock.Advance(61);
        WaitFor(() => list.count == count - 2);
        Assert.Equal(
            ticks.Where(tick => tick.Name != away[1].Name && tick.Name != away[2].Name), Ticks("name", "selected"));
        UIMgr.instance.CloseUI("StrongestUnionMemberFireUI");

        By("GroupAction.setWait wait=1")();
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

        void Apply(int lords) => InTransaction(tx =>
        {
            var alliance = tx.PlayerOf(1).Alliance!;
            foreach (var lord in tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 10")
                .Where(lord => !alliance.Applications.ContainsKey($"{lord.Id}")).Take(lords).ToList())
                alliance.Apply(tx.PlayerOf(lord.Id));
        });
    }

    [Fact]
    public void A_leader_sees_what_the_other_one_does_about_a_merger()
    {
        var own = LeadRivals();
        var (other, letter) = InTransaction(static tx =>
        {
            Propose(tx, 2, 1);
            var alliance = tx.PlayerOf(2).Alliance!;
            return (alliance.Id, $"{alliance.Proposal.Long("letters.other")}");
        });
        AssertFollowed(("ReadUnionMergeEmailUI", () => UIReadLetterEmail.Show(letter, MailTab.Personal, null),
            By($"GroupAction.cancelMerge gid={own}")));

        InTransaction(static tx => Propose(tx, 1, 2));
        AssertFollowed(("UnionMergeApplyUI", () => OpenProposal(other), By($"GroupAction.refuseMerge gid={own}")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_proposed_a_merger_reads_that_the_other_leader_has_agreed(bool keepsName)
    {
        var own = LeadRivals();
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
        By($"GroupAction.agreeMerger gid={own}")();
        WaitForMessage("msg_combination_P");
        Assert.False(IsOpen("UnionMergeApplyUI"));
    }

    [Fact]
    public void Who_proposed_a_merger_and_loses_his_rank_reads_of_that()
    {
        LeadRivals();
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
    public void A_lord_who_is_captured_sees_that_and_what_his_captor_wants()
    {
        AssertFollowed(
            ("SelectArmyToMarchUI", static () => UISelectArmyToMarch.Show(
                MARCH_TP.MARCH_TP_ATK_PLAYER, MapRecords.At(1, 100, 100), static _ => { }), Capture),
            ("PrisonInfoUI", () => UIPrisonInfo.Show(null), By("WorldwarAction.prisonRansom uid=1&num=500")),
            ("SelectHeroToPlayUI", static () => UISelectHeroToPlay.Show(
                true, true, null, MARCH_TP.MARCH_TP_ATK_PLAYER, 0), By("WorldwarAction.prisonRelease uid=1_1")));

        void Capture() => InTransaction(static tx => new Prison(tx.PlayerOf(2)).Take(tx.PlayerOf(1)));
    }

    [Fact]
    public void A_hero_whom_another_army_takes_along_is_chosen_no_more()
    {
        var heroes = Player.GetHeroController().GetOwnHeros(static _ => true).Take(3)
            .Select(static hero => hero.GetString("id")).ToList();
        JsonTree? sent = null;
        UISelectArmyToMarch.Show(MARCH_TP.MARCH_TP_ATK_PLAYER, MapRecords.At(1, 100, 100), army => sent = army,
            UISelectArmyToMarch.Selection(UISelectArmyToMarch.ByHand, heroes));
        var page = Screen(UISelectArmyToMarch.Screen);
        Click(page, "SelectSoldier");
        Click(page, "HeroView/HeroList/1/touch");
        Screen(UISelectHeroToPlay.Screen);

        InTransaction(tx => tx.Marches.Send(tx.PlayerOf(1), MarchType.Camp, tx.Cells.FreePlace(1, tx.Random),
            Army.Spare(tx.PlayerOf(1), 100)! with { Heroes = [heroes[1]] }));
        Settle();
        Assert.Equal([heroes[0], heroes[2]], UISelectHeroToPlay.selectToPlayHero.Keys);
        UIMgr.instance.CloseUI(UISelectHeroToPlay.Screen);
        Click(page, "BattleBtn");
        Assert.Equal([heroes[0], heroes[2]],
            sent!.GetSubJsonTreeList("hero").Select(static hero => hero.GetString("k")));
    }

    [Fact]
    public void Only_his_own_army_changes_or_closes_the_page_on_which_a_player_speeds_it()
    {
        InTransaction(CallRally);
        InTransaction(static tx => JoinRally(tx, 1));
        WaitFor(() => Player.GetWorldController().marchQueueList.Count == 1);
        UISpeedMarch.Show(Player.GetWorldController().marchQueueList[0].GetString("marchId"));
        Screen("SpeedMarchUI");

        InTransaction(static tx => tx.Marches.SpeedUp(JoinRally(tx, Ally(tx)), 1));
        Settle();
        Assert.True(IsOpen("SpeedMarchUI"));

        InTransaction(static tx => tx.Marches.Stay(tx.Marches.Of(1)[0]));
        WaitFor(() => !IsOpen("SpeedMarchUI"));
    }

    [Fact]
    public void An_invitation_leads_into_the_alliance_and_who_is_accepted_is_offered_no_others()
    {
        var gid = Union.gid;
        By("GroupAction.setWait wait=1")();
        InTransaction(static tx => Chat.Post(tx.PlayerOf(2), Chat.Union, "Hail", ""));
        UIChat.ShowUnion();
        var chat = Screen("ChatUI");
        WaitFor(HearsAlly);
        By("GroupAction.doKick fid=1_1")();
        WaitFor(() => !Union.isJoinUnion
            && chat.xWidget<UIToggleEx>("Tabs").currentTab!.Name == $"{ChatController.WorldChannel}");
        By("GroupAction.inviteUid fidk=1_1")();
        UIEmail.Show((int)MailKind.System);
        Click(Screen("EmailUI").xWidget<XList>("mails")[0].Object);
        Click(Screen("ReadLetterEmailUI"), "GoBtn");
        Click(Screen(UIOthersStrongestUnion.Screen), "JoinBtn");
        WaitFor(() => Union.gid == gid && !IsOpen(UIOthersStrongestUnion.Screen));
        UIChat.ShowUnion();
        WaitFor(HearsAlly);

        Union.QuitUnion(null);
        WaitFor(() => !Union.isJoinUnion);
        UIStrongestUnionJoin.Show(false);
        Screen("StrongestUnionJoinUI");
        Request("GroupAction.join", "gid", gid);
        By("GroupAction.agreeJoin fid_arr=1_1")();
        WaitFor(() => Union.gid == gid && !IsOpen("StrongestUnionJoinUI"));

        static bool HearsAlly() =>
            Read("ChatUI").Exists(static part => part.Contains("Hail", StringComparison.Ordinal));
    }

    private void Befriend()
    {
        GlobalManager.requestMgr.Request(
            "FriendAction.friendApply", JsonTree.Create("fuidk", "2_1"), null, showLoading: false);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        By("FriendAction.agreeApply fuidk=1_1")();
    }

    /// <summary>The player leads another alliance than the other lord's.</summary>
    private long LeadRivals()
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

    private Action Learn(string tech) => () => InTransaction(tx =>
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
            alliance.Study("U_THRIFT", LordSummary.Of(tx.PlayerOf(2)));
            alliance.Tech["up_tech_time"] = tx.Now + 2;
            return tx.Now + 2;
        });
        WaitFor(() => TimeMgr.instance.GetTimeStamp() > end);
    }

    /// <summary>Moves the map to a place, and gives its cell there.</summary>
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

    /// <summary>Nobody is told of others' fights: pages ask for them once a minute.</summary>
    private void LoseInArena()
    {
        InTransaction(static tx =>
        {
            var other = new Arena(tx.PlayerOf(2));
            other.Enter();
            other.State["against"] = 1;
            other.End(isWon: true, null);
        });
        TimeMgr.instance.SyncServerTime(XDateEx.UnixTimeStampToDateTime(TimeMgr.instance.GetTimeStamp() + 62));
        Host.Run(1);
    }

    private static void ShowEmigration() =>
        UIImmigration.Show(JsonTree.Create("k", 2, "x", 100, "y", 100, "itemId", "TRANSFER_IMMIGRANT"));

    private static void ShowTower() => UIWatchTowerWarning.Show("3", default, false);

    private static void CallRally(Transaction tx) => tx.Marches.Send(
        tx.PlayerOf(2), MarchType.Rally, tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 1")[0].Place,
        Army.Spare(tx.PlayerOf(2), 100), new JsonObject { ["lastTime"] = 300, ["onTime"] = 1 });

    private static March JoinRally(Transaction tx, long lord)
    {
        var rally = Rally.All(tx).Single();
        return tx.Marches.Send(
            tx.PlayerOf(lord), MarchType.JoinRally, rally.Leader.Target, Army.Spare(tx.PlayerOf(lord), 100),
            new JsonObject { ["massId"] = rally.Id });
    }

    private static long Ally(Transaction tx) =>
        tx.Lords.Where("alliance = @0 AND id > 2", tx.PlayerOf(1).AllianceId)[0].Id;

    /// <summary>A request of the other lord's.</summary>
    private Action By(string deed) => () =>
    {
        (string, object)[] form =
            [.. deed.Split(' ')[1].Split('&').Select(field => field.Split('='))
                .Select(pair => (pair[0], (object)pair[1]))];
        Task.Run(() => _other.Ok(deed.Split(' ')[0], form)).Wait();
    };

    private void AssertFollowed(params (string Page, Action Open, Action Deed)[] cases)
    {
        var stale = cases.SelectMany(each => Stale(each.Page, each.Open, each.Deed)).ToList();
        Assert.True(stale.Count == 0, string.Join('\n', stale));
    }

    /// <summary>What the page shows otherwise once it has been opened anew.</summary>
    private List<string> Stale(string page, Action open, Action deed)
    {
        var before = Look();
        ViewState.Scroll(page);
        Settle();
        var places = ViewState.ScrollPositions(page);
        PointerEvents.Current.Move(default);
        PointerEvents.Current.Press();
        deed();
        Settle();
        var isLetGo = !PointerEvents.Current.Touch.IsPressed;
        PointerEvents.Current.Cancel();
        var lost = ViewState.Lost(places, ViewState.ScrollPositions(page)).ToList();
        ViewState.Rewind(page);
        Host.Run(0.2f);
        var seen = Read(page);
        UIMgr.instance.CloseUI(page);
        Host.Run(0.5f);
        var now = Look();
        UIMgr.instance.CloseUI(page);
        Host.Run(0.5f);
        return before.SequenceEqual(now) ? [$"{page} has nothing to tell"]
            : [.. now.Except(seen).Select(static line => "lacks " + line)
                .Concat(seen.Except(now).Select(static line => "still has " + line))
                .Concat(lost)
                .Concat(isLetGo ? [page + " takes from the player's hand what he is dragging"] : [])
                .Take(MostTold)];

        List<string> Look()
        {
            open();
            Screen(page);
            Settle();
            return Read(page);
        }
    }

    /// <summary>Runs until what was pushed has been taken, and what that made a page ask for.</summary>
    private void Settle()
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

    /// <summary>Texts without their times, pictures, and what is grey.</summary>
    private static List<string> Read(string page) =>
    [
        .. UIMgr.instance.GetUI(page)!.GetComponentsInChildren<Widget>(includeInactive: false).Select(static widget =>
            $"{widget.Object.Path} {(widget as Sprite)?.Image} {Time().Replace((widget as Label)?.Text ?? "", "")} {widget.Grey}"
            + $" {widget.Object.GetComponent<Toggle>()?.Value}"),
    ];

    [GeneratedRegex(@"(\d+d )?\d+:\d\d(:\d\d)?|\d+ seconds?")]
    private static partial Regex Time();
}
