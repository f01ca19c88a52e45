/*
 * Compares pages that stayed open during a change with the same pages opened afresh. The
 * constructor signs in a second player, makes him the leader of the player's alliance and gives
 * the player rank R4; xUnit repeats this for each test. AssertPagesUpdate sends its cases through
 * FindOutdated, which opens a page, applies the change, reads the page, reopens it and lists what
 * differs. The change comes from a transaction on the server or a request of the second player,
 * and WaitForUpdates must run between it and the reading. Cases in one list share their state, so
 * their order matters. Other tests check messages, pages that close, and choices that must survive
 * an update.
 */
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
/// Checks that an open page updates when another player does something, and then looks the same as after reopening it.
/// </summary>
public sealed partial class LiveUpdateTests : PlayerTest
{
    /// <summary>
    /// The constructor gives this technology the points it needs, so that the second player can
    /// upgrade it. The start data provides resources and 900 traps, with 90 more listed as hurt, so
    /// the pages about traps have something to show.
    /// </summary>
    private const string TechId = "U_ROADS", StartData = """
        {"user_info":{"score":{"R":9000000,"W":9000000,"S":9000000}},
         "wall_data":{"traps_list":{"T1":{"sum":900,"hurt":90}}}}
        """;

    /// <summary>
    /// Limits the lines reported for one case, because a page that missed an update can differ in
    /// many widgets.
    /// </summary>
    private const int MaxReportedDifferences = 6;

    /// <summary>
    /// Acts as lord 2, whose id with the kingdom is "2_1". The player under test is lord 1, or
    /// "1_1".
    /// </summary>
    private readonly TestClient _otherClient;

    public LiveUpdateTests() : base(StartData, "late")
    {
        // A constructor can't await, so it blocks on the result. Task.Run keeps the continuations
        // off this thread's context, where they could otherwise wait for the blocked thread.
        // Signing in comes first because the transaction below already uses lord 2.
        _otherClient = Task.Run(() => TestClient.SignIn(Server, "other")).Result;
        InTransaction(static tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            alliance.Admit(tx.GetPlayer(2));
            // As leader, lord 2 has the rank for the requests that the tests send in his name,
            // such as expelling a member or setting a grade.
            alliance.SetRank(2, AllianceRank.Leader);
            alliance.SetRank(1, AllianceRank.R4);
            // Starts from 0, so that a later request with wait=1 is a visible change.
            alliance.Settings["wait"] = 0;
            // Fills the points up to the amount in the technology's row, which the case with
            // GroupAction.techUpgrade relies on.
            alliance.TechState.Set($"tech_list.{TechId}.exp", alliance.TechRow(TechId).Long("POINT_T"));
            foreach (var (resource, _) in tx.Tables["union_warehouse"])
                alliance.AddStock(resource, 100_000);
            // Stops the warehouse's production, because its amounts would change between two readings of a page.
            alliance.SetYield(resource => -tx.Tables["union_warehouse"][resource].Long("speed"));
        });
        // The transaction changes the server, and the client hears of it later. Without this wait,
        // a test could open its first page with the old rank.
        WaitFor(() => Union.status == UnionRank.R4);
    }

    /// <summary>
    /// Other lords acting on their own could change a page between two readings, and that would
    /// look like a missed update.
    /// </summary>
    protected override bool HasNpcActivity => false;

    private ZubUnionController Union => Player.GetUnionController();

    /// <summary>
    /// The second client was created after the base class had been set up, so it is released before
    /// the base class.
    /// </summary>
    public override void Dispose()
    {
        _otherClient.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// The order of the cases matters. Muster is followed by Scatter, because the same text twice
    /// would change nothing. The title that one case gives is taken away by the next. The rally
    /// must be called before RallyShowUI can open it, and the player must join it before the last
    /// case. That case expels him from the alliance, so nothing that needs his membership may
    /// follow it.
    /// </summary>
    [Fact]
    public void An_open_page_shows_what_an_ally_does() => AssertPagesUpdate(
        ("StrongestUnionUI", () =>
            UIStrongestUnion.Show(), RequestByOther("GroupAction.setMessage type=inner&msg=Muster")),
        ("StrongestUnionEditorNoticeUI", static () => UIStrongestUnionEditorNotice.Show("inner"),
            RequestByOther("GroupAction.setMessage type=inner&msg=Scatter")),
        ("StrongestUnionTechUI", UIStrongestUnionTech.Show, CompleteAllianceResearch),
        ("StrongestUnionTechRankUI", UIStrongestUnionTechRank.Show,
            RequestByOther("GroupAction.doDonate type=1&d_type=1&tech_id=U_HUNT")),
        ("StrongestUnionTechOperationUI", () => UIStrongestUnionTechOperation.Show("3", TechId),
            RequestByOther($"GroupAction.setRecommendTech tech_id={TechId}&re_tech_type=1")),
        ("StrongestUnionTechOperationUI", () => UIStrongestUnionTechOperation.Show("3", TechId),
            RequestByOther($"GroupAction.techUpgrade tech_id={TechId}")),
        ("UnionWarehouseUI", UIUnionWarehouse.Show,
            () =>
                InTransaction(static tx =>
                    tx.GetPlayer(1).Alliance!.Research("U_MASONS", LordSummary.Of(tx.GetPlayer(2))))),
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
            // The requests for help are removed directly from the data, so the push about them has
            // to be triggered by hand.
            tx.GetPlayer(1).Alliance!.Data.Remove("asked");
            tx.GetPlayer(1).Alliance!.PushHelpBadge();
        })),
        ("UnionBuildingUI", UIUnionBuilding.Show, () => InTransaction(static tx =>
            Site.Create(tx.GetPlayer(1).Alliance!, tx.Cells.RandomFreePlace(1, tx.Random), "UB1"))),
        ("StrongestUnionWonderUI_new_map", UIStrongestUnionWonder.Show,
            () => InTransaction(static tx => Wonder.Find(tx, 1, "202")!.TransferTo(tx.GetPlayer(1).AllianceId, 2))),
        ("StrongestUnionGiftUI", UIStrongestUnionGift.Show,
            () => InTransaction(static tx => tx.GetPlayer(2).CountDeed(Deed.Recharge, 1))),
        ("BookMarkShowUI", UIBookMarkShow.Show,
            RequestByOther("WorldwarAction.addBookmark k=1&x=300&y=300&name=Ford&type=4")),
        ("StrongestUnionFunctionUI", () => UIStrongestUnionFunction.Show("", "1", "8", Union.group),
            RequestByOther("GroupAction.setGrade fid=1_1&grade=7")),
        ("ImpeachUI", UIImpeach.ShowUI, () =>
            InTransaction(static tx => tx.GetPlayer(1).Alliance!.Impeach(FindAlly(tx)))),
        ("ImmigrationUI", ShowEmigration, () => InTransaction(static tx => JoinRally(tx, 1))),
        ("ImmigrationUI", ShowEmigration, () =>
        {
            // The march comes from the case before this one, so the two can't be swapped.
            // RequestByOther only returns an action, and the second pair of parentheses runs it.
            RequestByOther("GroupAction.doKick fid=1_1&remain_position=0")();
            // Waits until the army that had joined the rally is home again.
            WaitFor(static () => GlobalManager.main_actor!.GetWorldController().marchQueueList.Count == 0);
        }));

    /// <summary>
    /// Many cases depend on earlier ones. The gift needs the friendship from the first case, and
    /// its end in the third makes room for Befriend to work again. The reward in the prison needs
    /// the prisoner from the case before. The second case of the watchtower sends home the army
    /// that the first one sent.
    /// </summary>
    [Fact]
    public void An_open_page_shows_what_another_lord_does() => AssertPagesUpdate(
        ("FriendListUI", () => UIFriendList.Show(null), Befriend),
        ("FriendListUI", () => UIFriendList.Show(null), RequestByOther("FriendAction.sendFriendGift fuidk=1_1")),
        ("FriendListUI", () => UIFriendList.Show(null), RequestByOther("FriendAction.delFriend fuidk=1_1")),
        ("ChatInfoUI", static () => UIChatInfo.Show(JsonTree.Create("uid", "2_1")), Befriend),
        ("WorldPlayerInteractUI", static () => UIWorldPlayerInteract.Show(JsonTree.Parse(
            """{"lord_data":{"uidk":"2_1","k":1}}""")!), RequestByOther("FriendAction.delFriend fuidk=1_1")),
        ("HallowsUI", UIHallow.Show, () => InTransaction(static tx =>
            Hallows.Capture(tx.GetPlayer(1), tx.GetPlayer(Hallows.HoldersIn(tx, 1).Long("HALLOWS_2"))))),
        ("ResetLordGeniusUI", static () =>
            UIResetLordGenius.Show("TRANSFER_DESIGNATED", "", null), WearHallow("HALLOWS_1")),
        ("UseIncreaseItemsUI", static () => UIUseIncreaseItems.Show(
            JsonTree.Create("1", JsonTree.Create("item", "ARMYATK_24")), ""), WearHallow("HALLOWS_4")),
        ("LordMainInfoViewUI", () => UILordMainInfoView.Show("Attr"),
            () => InTransaction(static tx => Throne.SetTitle(tx.GetPlayer(1), 3))),
        ("BarracksBuildingInfoUI", static () =>
            ZubCityController.ShowBuildUpgradePanel("41"), ResearchAllianceTech("U_MASONS")),
        ("TechnologyTechItemUI", static () =>
            UITechnologyTechItem.TryShow("BUILDERS", "20"), ResearchAllianceTech("U_SCHOLARS")),
        ("TrainingSoldierUI", static () => UITrainingSoldier.Show("41"), ResearchAllianceTech("U_DRILL")),
        ("PrisonUI", () => UIPrison.Show(""),
            () => InTransaction(static tx => new Prison(tx.GetPlayer(1)).Imprison(tx.GetPlayer(2)))),
        ("PrisonUI", () => UIPrison.Show(""), RequestByOther("WorldwarAction.prisonReward num=500")),
        ("ArenaNewUI", static () => UIArenaNew.Show(1), LoseInArena),
        ("ArenaReportUI", static () => UIArenaReport.Show(1), LoseInArena),
        ("WatchTowerWarningUI", ShowWatchtower, () => InTransaction(static tx =>
        {
            // The condition finds an enemy who is neither one of the two players nor in an
            // alliance. His army stays on its way after this case, because the next one looks for
            // a single march heading for the castle.
            var enemy = tx.GetPlayer(
                tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 AND castle = 7 LIMIT 1")[0].Id);
            tx.Marches.Send(enemy, MarchType.Attack, tx.GetPlayer(1).Place, Army.FromSpareSoldiers(enemy, 100));
        })),
        ("WatchTowerWarningUI", ShowWatchtower, () => InTransaction(static tx =>
            tx.Marches.SendHome(tx.Marches.HeadingFor(tx.GetPlayer(1).Place).Single()))),
        ("EmailUI", () =>
            UIEmail.Show(MailTab.Personal), RequestByOther("MailAction.writeMail fidk=1_1&tp=1&content=Hail")),
        ("SupportLegionUI", () => UISupportLegion.Show("24"), () => InTransaction(static tx =>
        {
            // PlaceOn puts the army into the castle straight away, so the case needn't wait for
            // the journey.
            var (host, ally) = (tx.GetPlayer(1), tx.GetPlayer(2));
            var march = tx.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.FromSpareSoldiers(ally, 100));
            tx.Marches.PlaceOn(march, march.Handler, tx.Cells.At(host.Place));
        })),
        ("StationLegionsUI", () => Player.GetWorldController().ReqEmbassyHelp(
            Union, static reply => UIStationLegions.Show(reply.ps)), () => InTransaction(static tx =>
        {
            // Takes the same steps with a garrison instead of a reinforcement. The page for it
            // opens only in the callback of ReqEmbassyHelp, so each opening reads the current
            // armies from the server.
            var (host, ally) = (tx.GetPlayer(1), tx.GetPlayer(2));
            var march = tx.Marches.Send(ally, MarchType.Garrison, host.Place, Army.FromSpareSoldiers(ally, 100));
            tx.Marches.PlaceOn(march, march.Handler, tx.Cells.At(host.Place));
        })));

    [Fact]
    public void A_free_move_is_cancelled_if_the_hallow_is_lost_before_the_player_confirms_it()
    {
        var place = InTransaction(static tx =>
        {
            // The player would use this item first.
            tx.GetPlayer(1).ChangeGoods("TRANSFER_NOVICE", -1);
            return tx.Cells.RandomFreePlace(1, tx.Random);
        });
        // Without the novice item, the free move depends on this hallow. The client must know of
        // it before the page for the move is opened.
        WearHallow("HALLOWS_1")();
        WaitForUpdates();
        UIMapBlockInfo.Show(1, place.X, place.Y);
        Click(Screen("MapBlockInfoUI"), "TransferBtn");
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        // The player has now been asked to confirm an offer that was made while he still had the
        // hallow.
        Screen("MessageBox");
        // WearHallow replaces the whole list, so putting on the second hallow takes the first one
        // away.
        WearHallow("HALLOWS_2")();
        WaitForUpdates();
        Answer("Maincity_15", "word_ok");
        // The confirmation must not carry out a move on other terms than those shown. The player
        // gets a message instead.
        WaitForMessage("offer_changed");
    }

    [Fact]
    public void A_new_mail_does_not_scroll_the_list()
    {
        // Thirty mails make the list longer than its view, so that there is something to scroll.
        for (var i = 0; i < 30; i++)
            InTransaction(static tx => Mailbox.Notify(tx, 1, "letter_day_missed"));
        UIEmail.Show((int)MailKind.System);
        Screen("EmailUI");
        WaitForUpdates();
        // At the start of the list a new first row would be expected to show up. Only further down
        // does it matter that the rows the player is reading stay in place.
        ViewState.ScrollToMiddle("EmailUI");
        var positionBefore = GetPositionOfOldestMail();
        InTransaction(static tx => Mailbox.Notify(tx, 1, "letter_day_missed"));
        WaitForUpdates();
        // The oldest mail is the last row. If the list kept its offset from the top instead of
        // adjusting it, the new mail would push this row down by one place.
        Assert.Equal(positionBefore, GetPositionOfOldestMail(), 0.001f);

        static float GetPositionOfOldestMail() =>
            UIMgr.instance.GetUI("EmailUI")!.List("mails").Last().Object.GetPosition().Y;
    }

    [Fact]
    public void An_open_panel_of_the_map_shows_what_happens_there()
    {
        var wonderPosition = InTransaction(static tx => Wonder.Find(tx, 1, "202")!.Place);
        // Moves the map to the wonder beforehand, so that the first case doesn't have to load the
        // cell while it opens its page.
        LoadCell(wonderPosition);
        // The wonder goes to an NPC first and then to lord 2, so its owner changes in both cases.
        AssertPagesUpdate(
            ("WonderCastleUI", () => UIWonderCastle.Show(LoadCell(wonderPosition)), TransferWonderTo(Lords.FirstNpcId)),
            ("WonderDetailUI", () => UIWonderDetail.Show(1, 202), TransferWonderTo(2)));

        // The site is created without isFinished, so its panel starts out as the one for a
        // building under construction.
        var farmPosition = InTransaction(static tx =>
            Site.Create(tx.GetPlayer(1).Alliance!, tx.Cells.RandomFreePlace(1, tx.Random), "UB3").Place);
        var farmCell = LoadCell(farmPosition);
        // Opens the panel from the server's details, and MapPanels.ShowFor picks the page that
        // suits the state of the building.
        Player.GetWorldController().ReqGetMapGridDetail(
            1, farmPosition.X, farmPosition.Y, Union, MAP_TP.RES, e => MapPanels.ShowFor(farmCell, e.ps));
        Screen(UIUnionBuildingOperation.Screen);
        InTransaction(tx =>
        {
            // Full hit points complete the building. Its cell then needs another page, so the open
            // panel can't just refresh its contents.
            var building = Site.At(tx, farmPosition)!;
            building.Hp = building.MaxHp;
            building.Update();
        });
        // Both conditions are needed: the new page has to open, and the old one mustn't stay
        // behind.
        WaitFor(() => IsOpen("WorldResourcesMineUI") && !IsOpen(UIUnionBuildingOperation.Screen));

        // Takes the alliance from the new owner, so that the two ids passed to TransferTo belong
        // together.
        Action TransferWonderTo(long lord) =>
            () => InTransaction(tx => Wonder.Find(tx, 1, "202")!.TransferTo(tx.GetPlayer(lord).AllianceId, lord));
    }

    [Fact]
    public void An_expelled_member_sees_only_the_message_about_the_expulsion()
    {
        // Two pages of the alliance are open, because each of them could react to the expulsion
        // with a message of its own.
        UIStrongestUnionHelp.Show(int.MaxValue, false);
        Screen("StrongestUnionHelpUI");
        UIStrongestUnionRequest.Show();
        Screen("StrongestUnionRequestUI");
        RequestByOther("GroupAction.doKick fid=1_1")();
        WaitForMessage("mail_function_19");
        // The right message has already arrived. Waiting further gives late replies the time to
        // add a wrong one.
        WaitForUpdates();
        Assert.False(IsOpen("StrongestUnionHelpUI") || IsOpen("StrongestUnionRequestUI"));
        // Assert.Single fails if a second label is visible, so this checks the text and also that
        // it is the only one.
        Assert.Equal(Localization.Get("mail_function_19"), Assert.Single(
            UIMgr.instance.GetUI("AutoHiddenMessageUI")!.GetComponentsInChildren<Label>(includeInactive: false)).Text);
    }

    [Fact]
    public void A_demoted_deputy_sees_no_refusal_while_he_reads_the_applications()
    {
        // Puts an application on the list, so that the page has a row to show.
        InTransaction(static tx => tx.GetPlayer(1).Alliance!.Apply(
            tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 1")[0].Id)));
        UIStrongestUnionRequest.Show();
        Screen("StrongestUnionRequestUI");
        RequestByOther("GroupAction.setGrade fid=1_1&grade=7")();
        WaitForUpdates();
        // The page reacts to the loss of rank by itself. A refusal from the server would answer a
        // question that the player never asked.
        Assert.False(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"));
    }

    [Fact]
    public void A_members_profile_offers_his_new_rank_after_a_promotion()
    {
        // Sets the ally to the lowest rank used here, R1, before his profile is opened, so that
        // choosing Elite is a real promotion.
        UIViewLordInfo.Show(InTransaction(static tx =>
        {
            var ally = tx.GetPlayer(FindAlly(tx));
            ally.Alliance!.SetRank(ally.Id, AllianceRank.R1);
            return ally.Uidk;
        }));
        var ranks = OpenRanks();
        Click(ranks, "Elite");
        Click(ranks, "AdjustGradeBtn");
        // Only the pages above the profile close. The profile itself stays open and is used again
        // by the second call of OpenRanks.
        WaitFor(() => !IsOpen("WorldPlayerInteractUI"));
        WaitForUpdates();
        // The tab selected on opening comes from the data of the profile, so a profile that had
        // kept the old rank would preselect the wrong one.
        Assert.Equal("Elite", OpenRanks().xWidget<UIToggleEx>("toggle").currentTab?.Name);

        XUI OpenRanks()
        {
            Click(Screen("ViewLordInfoUI"), "viewBtn3");
            Click(Screen("WorldPlayerInteractUI"), "RankAdjustmentBtn");
            return Screen("UnionMemberAdjustUI");
        }
    }

    [Fact]
    public void A_page_keeps_the_players_choice_and_updates_its_price_after_research()
    {
        // The attack causes casualties, so that the hospital has soldiers to cure.
        InTransaction(static tx => Attack(tx, 100_000));
        // Each row names the page, how to open it, the technology and the level that it is set to.
        // The level only has to differ from the current one enough to change what the page shows.
        foreach (var (page, open, tech, level) in (ReadOnlySpan<(string, Action, string, int)>)
        [
            ("TrainingSoldierUI", static () => UITrainingSoldier.Show("41"), "DRILL", 0),
            ("SoldierUpgradeUI", static () => UISoldierUpgrade.Show("41", "S6", "S11", (100, 100, 100)), "DRILL", 10),
            ("TrapWorkShopUI", static () => UITrapWorkShop.Show("T1", "900", 2000), "TRAPS", 0),
            ("HospitalCureSoldierUI", static () => UIHospitalCureSoldier.Show(""), "MEDICINE", 0),
        ])
        {
            // Fills in the inputs before the change, because they are the choice that the update
            // must not reset.
            var before = OpenAndFill(page, open);
            InTransaction(tx =>
            {
                tx.GetPlayer(1).Data.Set("techView.tech." + tech, level);
                // Setting the level alone isn't enough, since the values that depend on it are
                // worked out again by Recalculate.
                tx.GetPlayer(1).Recalculate();
            });
            WaitForUpdates();
            var updated = ReadWidgets(page);
            // Guards against a change without effect, which would let the comparison below succeed
            // without testing anything.
            Assert.NotEqual(before, updated);
            UIMgr.instance.CloseUI(page);
            Host.Run(0.5f);
            // The reopened page is filled in the same way. The two readings match only if the
            // update kept the inputs and also applied the new price.
            Assert.Equal(OpenAndFill(page, open), updated);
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
        // Prepares three members of a rank below R4 who count as inactive, with a castle of level
        // 5 and a last visit at time 0. The "with" expression makes changed copies, which are then
        // written back.
        var inactiveMembers = InTransaction(static tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            var members = alliance.Members
                .Where(member => member.Id > 2 && alliance.RankOf(member.Id) < AllianceRank.R4)
                .Take(3).Select(static member => member with { Castle = 5, Seen = 0 }).ToList();
            members.ForEach(tx.Lords.Write);
            return members;
        });
        // The page doesn't load its first rows itself. They are requested here and handed to it.
        Union.GetUnionMemberPostInfo(
            Union.gid, reply => UIStrongestUnionMemberFire.Show(reply.GetSubJsonTreeList("member")));
        var page = Screen("StrongestUnionMemberFireUI");
        var list = page.xWidget<XList>("list");
        var count = list.count;
        // Ticks one row and leaves the others, so that a tick that moved to another row would be
        // noticed.
        Click(list[0].Object.Need("selected"));
        var ticks = ReadTicks("name", "selected");
        // An expulsion reaches the client without any help from the clock, so the row has to
        // vanish before the clock is advanced.
        RequestByOther($"GroupAction.doKick fid={inactiveMembers[1].Uidk}")();
        WaitFor(() => list.count == count - 1);
        // A member who has just been seen is no longer inactive. The page notices that only when
        // it reloads after a minute, hence the step of 61 seconds.
        InTransaction(tx => tx.Lords.Write(inactiveMembers[2] with { Seen = tx.Now }));
        clock.Advance(61);
        WaitFor(() => list.count == count - 2);
        // Expects the earlier rows without the two who left, in the same order and with the same
        // ticks. Pairing the ticks with names shows that they belong to the member and not to the
        // position of the row.
        Assert.Equal(
            ticks.Where(tick => tick.Name != inactiveMembers[1].Name && tick.Name != inactiveMembers[2].Name),
            ReadTicks("name", "selected"));
        UIMgr.instance.CloseUI("StrongestUnionMemberFireUI");

        RequestByOther("GroupAction.setWait wait=1")();
        Apply(2);
        UIStrongestUnionRequest.Show();
        list = Screen("StrongestUnionRequestUI").xWidget<XList>("list");
        Click(list[0].Object.Need("select"));
        ticks = ReadTicks("PlayerName", "select");
        // A third applicant arrives while the first row is ticked. He must be added at the end
        // without a tick, and the first two rows must stay as they were.
        Apply(1);
        WaitFor(() => list.count == 3);
        Assert.Equal([true, false, false], ReadTicks("PlayerName", "select").Select(static tick => tick.IsTicked));
        Assert.Equal(ticks, ReadTicks("PlayerName", "select").Take(2));

        // The names of the label and the checkbox are parameters because the two pages call them
        // differently.
        List<(string Name, bool IsTicked)> ReadTicks(string name, string checkbox) => [.. list.Select(row =>
            (row.Object.GetWidget<Label>(name).Text, row.Object.GetWidget<Toggle>(checkbox).Value))];

        // Skips lords who have already applied, so Apply(1) after Apply(2) adds a third applicant
        // instead of repeating one. The limit of 10 leaves enough lords after the skipping.
        void Apply(int applicantCount) => InTransaction(tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            foreach (var lord in tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 10")
                .Where(lord => !alliance.Applications.ContainsKey($"{lord.Id}")).Take(applicantCount).ToList())
                alliance.Apply(tx.GetPlayer(lord.Id));
        });
    }

    [Fact]
    public void A_leader_sees_what_the_other_leader_does_about_a_merger()
    {
        // A merger is arranged between two leaders, so the player first becomes the leader of
        // another alliance.
        var ownAllianceId = LeadOtherAlliance();
        var (otherAllianceId, mailId) = InTransaction(static tx =>
        {
            // Here the other leader makes the proposal. The id of the letter that the player
            // received is kept with the proposal of the other alliance.
            Propose(tx, 2, 1);
            var alliance = tx.GetPlayer(2).Alliance!;
            return (alliance.Id, $"{alliance.Proposal.Long("letters.other")}");
        });
        AssertPagesUpdate(("ReadUnionMergeEmailUI", () => UIReadLetterEmail.Show(mailId, MailTab.Personal, null),
            RequestByOther($"GroupAction.cancelMerge gid={ownAllianceId}")));

        // The first proposal has been cancelled, so now the player can make one in the opposite
        // direction and see it refused.
        InTransaction(static tx => Propose(tx, 1, 2));
        AssertPagesUpdate(
            ("UnionMergeApplyUI", () =>
                OpenProposal(otherAllianceId), RequestByOther($"GroupAction.refuseMerge gid={ownAllianceId}")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_leader_reads_that_his_merger_proposal_was_accepted(bool keepsName)
    {
        var ownAllianceId = LeadOtherAlliance();
        var otherAllianceId = InTransaction(tx =>
        {
            // Leaves the player as the only member of his alliance before the merger. ToList takes
            // a copy, because Remove changes the membership while the loop runs.
            foreach (var member in tx.GetPlayer(1).Alliance!.Members.Where(static member => member.Id > 2).ToList())
                tx.GetPlayer(1).Alliance!.Remove(tx.GetPlayer(member.Id), byHimself: true);
            tx.GetPlayer(2).Alliance!.Settings["merge_open"] = 1;
            Propose(tx, 1, 2, keepsName);
            return tx.GetPlayer(2).AllianceId;
        });
        OpenProposal(otherAllianceId);
        Screen("UnionMergeApplyUI");
        RequestByOther($"GroupAction.agreeMerger gid={ownAllianceId}")();
        // The message has to appear whether or not the name is kept, and the page about the
        // proposal must be gone by then.
        WaitForMessage("msg_combination_P");
        Assert.False(IsOpen("UnionMergeApplyUI"));
    }

    [Fact]
    public void A_leader_who_loses_his_rank_after_proposing_a_merger_sees_a_message()
    {
        LeadOtherAlliance();
        OpenProposal(InTransaction(static tx =>
        {
            Propose(tx, 1, 2);
            return tx.GetPlayer(2).AllianceId;
        }));
        // The page has to be open before the rank is lost, because the message is the page's
        // answer to that loss.
        Screen("UnionMergeApplyUI");
        InTransaction(static tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            // Passes the lead to some other member, which takes it away from the player.
            alliance.SetRank(alliance.Members.First(static member => member.Id != 1).Id, AllianceRank.Leader);
        });
        WaitForMessage("msg_code_208");
    }

    [Fact]
    public void A_captured_lord_sees_the_capture_and_his_captors_demands()
    {
        // The cases follow the story of one capture: lord 2 imprisons the player, demands a ransom
        // and releases him. The later cases have no prisoner to act on without the first.
        AssertPagesUpdate(
            ("SelectArmyToMarchUI", static () => UISelectArmyToMarch.Show(
                MARCH_TP.MARCH_TP_ATK_PLAYER, MapRecords.CreatePosition(1, 100, 100), static _ => { }), Capture),
            ("PrisonInfoUI", () =>
                UIPrisonInfo.Show(null), RequestByOther("WorldwarAction.prisonRansom uid=1&num=500")),
            ("SelectHeroToPlayUI", static () => UISelectHeroToPlay.Show(
                true, true, null, MARCH_TP.MARCH_TP_ATK_PLAYER, 0),
                RequestByOther("WorldwarAction.prisonRelease uid=1_1")));

        void Capture() => InTransaction(static tx => new Prison(tx.GetPlayer(2)).Imprison(tx.GetPlayer(1)));
    }

    [Fact]
    public void A_hero_who_leaves_with_another_army_is_deselected()
    {
        // Three heroes are selected and the middle one will leave, so the check also shows that
        // the others keep their order.
        var heroes = Player.GetHeroController().GetOwnHeros(static _ => true).Take(3)
            .Select(static hero => hero.GetString("id")).ToList();
        // Receives the army that the page passes to its callback when the player starts the march.
        JsonTree? sentArmy = null;
        UISelectArmyToMarch.Show(MARCH_TP.MARCH_TP_ATK_PLAYER, MapRecords.CreatePosition(1, 100, 100), army =>
            sentArmy = army,
            UISelectArmyToMarch.CreateHeroSelection(UISelectArmyToMarch.ManualSelection, heroes));
        var page = Screen(UISelectArmyToMarch.Screen);
        Click(page, "SelectSoldier");
        Click(page, "HeroView/HeroList/1/touch");
        Screen(UISelectHeroToPlay.Screen);

        // Another army of the same player takes the second hero along, while the page for choosing
        // heroes is still open.
        InTransaction(tx => tx.Marches.Send(tx.GetPlayer(1), MarchType.Camp, tx.Cells.RandomFreePlace(1, tx.Random),
            Army.FromSpareSoldiers(tx.GetPlayer(1), 100)! with { Heroes = [heroes[1]] }));
        WaitForUpdates();
        Assert.Equal([heroes[0], heroes[2]], UISelectHeroToPlay.selectToPlayHero.Keys);
        UIMgr.instance.CloseUI(UISelectHeroToPlay.Screen);
        Click(page, "BattleBtn");
        // Checks the army that is really sent, since the page could show the right heroes and
        // still pass on the old selection.
        Assert.Equal([heroes[0], heroes[2]],
            sentArmy!.GetSubJsonTreeList("hero").Select(static hero => hero.GetString("k")));
    }

    [Fact]
    public void The_page_to_speed_up_an_army_ignores_other_armies()
    {
        // The rally must exist before anyone can join it. The player's own march is then the only
        // entry in his queue.
        InTransaction(CallRally);
        InTransaction(static tx => JoinRally(tx, 1));
        WaitFor(() => Player.GetWorldController().marchQueueList.Count == 1);
        UISpeedMarch.Show(Player.GetWorldController().marchQueueList[0].GetString("marchId"));
        Screen("SpeedMarchUI");

        // The ally's army belongs to the same rally and is sped up. A page that reacted to any
        // march would close or change here.
        InTransaction(static tx => tx.Marches.SpeedUp(JoinRally(tx, FindAlly(tx)), 1));
        WaitForUpdates();
        Assert.True(IsOpen("SpeedMarchUI"));

        // Now the player's own army stops travelling, so there is nothing left to speed up and the
        // page closes.
        InTransaction(static tx => tx.Marches.Stay(tx.Marches.Of(1)[0]));
        WaitFor(() => !IsOpen("SpeedMarchUI"));
    }

    [Fact]
    public void A_player_can_join_by_invitation_and_acceptance_closes_the_list_of_alliances()
    {
        // Remembers the alliance, because the player leaves it twice and has to end up in the same
        // one each time.
        var gid = Union.gid;
        RequestByOther("GroupAction.setWait wait=1")();
        InTransaction(static tx => Chat.Post(tx.GetPlayer(2), Chat.Union, "Hail", ""));
        UIChat.ShowUnionChannel();
        var chat = Screen("ChatUI");
        WaitFor(ShowsAllysMessage);
        RequestByOther("GroupAction.doKick fid=1_1")();
        // The channel of the alliance is closed to an outsider, so the open chat has to switch to
        // the world channel.
        WaitFor(() => !Union.isJoinUnion
            && chat.xWidget<UIToggleEx>("Tabs").currentTab!.Name == $"{ChatController.WorldChannel}");
        RequestByOther("GroupAction.inviteUid fidk=1_1")();
        UIEmail.Show((int)MailKind.System);
        // The invitation is the newest system mail and therefore the first row.
        Click(Screen("EmailUI").xWidget<XList>("mails")[0].Object);
        Click(Screen("ReadLetterEmailUI"), "GoBtn");
        Click(Screen(UIOthersStrongestUnion.Screen), "JoinBtn");
        WaitFor(() => Union.gid == gid && !IsOpen(UIOthersStrongestUnion.Screen));
        UIChat.ShowUnionChannel();
        // After joining again, the player must see the message that was posted before he was
        // expelled.
        WaitFor(ShowsAllysMessage);

        // The second half joins by application instead. The player leaves, applies while the list
        // of alliances is open, and the list must close once the leader accepts him.
        Union.QuitUnion(null);
        WaitFor(() => !Union.isJoinUnion);
        UIStrongestUnionJoin.Show(false);
        Screen("StrongestUnionJoinUI");
        Request("GroupAction.join", "gid", gid);
        RequestByOther("GroupAction.agreeJoin fid_arr=1_1")();
        WaitFor(() => Union.gid == gid && !IsOpen("StrongestUnionJoinUI"));

        // Searches the texts of the whole page, so it doesn't depend on the row in which the
        // message stands.
        static bool ShowsAllysMessage() =>
            ReadWidgets("ChatUI").Exists(static widgetState => widgetState.Contains("Hail", StringComparison.Ordinal));
    }

    /// <summary>
    /// Makes the two players friends from both sides. The player's application has to be complete
    /// before the other player can accept it, so the method waits for the request in between.
    /// </summary>
    private void Befriend()
    {
        GlobalManager.requestMgr.Request(
            "FriendAction.friendApply", JsonTree.Create("fuidk", "2_1"), null, showLoading: false);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        RequestByOther("FriendAction.agreeApply fuidk=1_1")();
    }

    /// <summary>
    /// Makes the player the leader of an alliance that the other player doesn't belong to, and returns the alliance's
    /// id.
    /// </summary>
    private long LeadOtherAlliance()
    {
        var ownAllianceId = InTransaction(static tx =>
        {
            // The rival belongs to an alliance other than that of lord 2, which ensures that the
            // two players end up on different sides.
            var rival = tx.Lords.Where("alliance NOT IN (0, @0) LIMIT 1", tx.GetPlayer(2).AllianceId)[0];
            var alliance = tx.GetPlayer(rival.Id).Alliance!;
            alliance.Admit(tx.GetPlayer(1));
            alliance.SetRank(1, AllianceRank.Leader);
            return alliance.Id;
        });
        // The id and the rank may reach the client one after the other, so the wait covers both.
        WaitFor(() => Union.gid == $"{ownAllianceId}" && Union.status == UnionRank.Leader);
        return ownAllianceId;
    }

    /// <summary>
    /// Proposes that the alliance of one lord merges with that of another. Both lords must have an
    /// alliance, and the proposer keeps the lead in each case.
    /// </summary>
    private static void Propose(Transaction tx, long from, long to, bool keepsName = true) =>
        tx.GetPlayer(from).Alliance!.Propose(tx.GetPlayer(to).Alliance!, keepsLeader: true, keepsName);

    /// <summary>
    /// The page needs the results of two requests, one for the alliance's record and one for the
    /// state of the merger, so the second is sent from the callback of the first. The method
    /// returns before the page is open, and callers have to wait for it with Screen.
    /// </summary>
    private void OpenProposal(long allianceId) => Union.GetJoinUnionListSearchInfo($"{allianceId}", found =>
        Union.RequestMergeUnionViewInfo($"{allianceId}", new XUIEventCallback(Union, view =>
            UIUnionMergeApply.Show(view, found.GetSubJsonTree("group")))));

    /// <summary>
    /// Writes the level directly, without research, and then recalculates the player's values that
    /// depend on it.
    /// </summary>
    private Action ResearchAllianceTech(string tech) => () => InTransaction(tx =>
    {
        tx.GetPlayer(1).Alliance!.TechState.Set($"tech_list.{tech}.lv", 10);
        tx.GetPlayer(1).Recalculate();
    });

    /// <summary>
    /// Replaces the list of hallows, so a hallow worn before is taken off. PushValue then tells the
    /// client, which wouldn't learn of the direct change to the data otherwise.
    /// </summary>
    private Action WearHallow(string id) => () => InTransaction(tx =>
    {
        tx.GetPlayer(1).Data.Set("lord.hallows.list", new JsonObject { [id] = new JsonObject { ["on"] = 1 } });
        tx.GetPlayer(1).PushValue("lord.hallows");
    });

    private void CompleteAllianceResearch()
    {
        var end = InTransaction(static tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            // Clears the end time of earlier research, so that a new one can begin.
            alliance.TechState.Remove("up_tech_time");
            alliance.Research("U_THRIFT", LordSummary.Of(tx.GetPlayer(2)));
            // Brings the end forward to two seconds from now, so the test can wait for the
            // research to finish.
            alliance.TechState["up_tech_time"] = tx.Now + 2;
            return tx.Now + 2;
        });
        // Waits until the end has passed, because the page should show the completed research and
        // not the countdown.
        WaitFor(() => TimeMgr.instance.GetTimeStamp() > end);
    }

    /// <summary>
    /// Returns the map cell at a position. Moves the map there first if the client doesn't know the cell yet.
    /// </summary>
    private JsonTree LoadCell(Place place)
    {
        // Looks the cell up anew on each call, because the data arrives only after the map has
        // moved.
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
    /// Lets the other player defeat this one in the arena, and advances the clock by a minute. No push reports the
    /// defeat, but open pages reload every minute.
    /// </summary>
    private void LoseInArena()
    {
        // Plays the fight from the side of lord 2: he enters, gets lord 1 as his opponent, and the
        // fight is then declared won without being fought.
        InTransaction(static tx =>
        {
            var other = new Arena(tx.GetPlayer(2));
            other.Enter();
            other.State["against"] = 1;
            other.EndFight(isWon: true, null);
        });
        // Sets the client's time 62 seconds ahead, just past the reload interval, and lets the
        // game run for a moment so that the pages notice.
        TimeMgr.instance.SyncServerTime(XDateEx.UnixTimeStampToDateTime(TimeMgr.instance.GetTimeStamp() + 62));
        Host.Run(1);
    }

    private static void ShowEmigration() =>
        UIImmigration.Show(JsonTree.Create("k", 2, "x", 100, "y", 100, "itemId", "TRANSFER_IMMIGRANT"));

    private static void ShowWatchtower() => UIWatchTowerWarning.Show("3", default, false);

    /// <summary>
    /// Lord 2 calls the rally, so the player's client only watches it. The target is a lord without
    /// an alliance.
    /// </summary>
    private static void CallRally(Transaction tx) => tx.Marches.Send(
        tx.GetPlayer(2), MarchType.Rally, tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 1")[0].Place,
        Army.FromSpareSoldiers(tx.GetPlayer(2), 100), new JsonObject { ["lastTime"] = 300, ["onTime"] = 1 });

    /// <summary>
    /// Sends an army of the given lord to the rally. Single fails unless there is exactly one, so
    /// CallRally must have run once before. The new march shares the target of the rally's leader
    /// and is tied to the rally by massId.
    /// </summary>
    private static March JoinRally(Transaction tx, long lordId)
    {
        var rally = Rally.All(tx).Single();
        return tx.Marches.Send(
            tx.GetPlayer(lordId), MarchType.JoinRally, rally.Leader.Target,
            Army.FromSpareSoldiers(tx.GetPlayer(lordId), 100),
            new JsonObject { ["massId"] = rally.Id });
    }

    /// <summary>
    /// Finds a member of the player's alliance who is neither of the two players. The index fails
    /// if there is no such member.
    /// </summary>
    private static long FindAlly(Transaction tx) =>
        tx.Lords.Where("alliance = @0 AND id > 2", tx.GetPlayer(1).AllianceId)[0].Id;

    /// <summary>
    /// Returns an action in which the other player sends a request, such as "GroupAction.setWait wait=1".
    /// </summary>
    private Action RequestByOther(string request) => () =>
    {
        (string, object)[] form =
            [.. request.Split(' ')[1].Split('&').Select(field => field.Split('='))
                .Select(pair => (pair[0], (object)pair[1]))];
        // "GroupAction.setMessage type=inner&msg=Muster" becomes the action and the fields type
        // and msg. Nothing is escaped, so a value can't contain a space, "&" or "=". Waiting for
        // the reply ensures that the server has made the change before the caller goes on.
        Task.Run(() => _otherClient.CallOk(request.Split(' ')[0], form)).Wait();
    };

    private void AssertPagesUpdate(params (string Page, Action Open, Action Change)[] cases)
    {
        // ToList runs each case in order even if an earlier one found differences, so a single run
        // reports the problems of the whole list.
        var differences =
            cases.SelectMany(testCase => FindOutdated(testCase.Page, testCase.Open, testCase.Change)).ToList();
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>
    /// Opens a page, makes a change, and compares the updated page with the reopened one. Returns the differences, the
    /// lists that the update scrolled, and whether it interrupted the player's drag.
    /// </summary>
    private List<string> FindOutdated(string page, Action open, Action change)
    {
        var before = OpenAndRead();
        // An update that rebuilds a list often throws it back to the start. That is noticeable
        // only if the list was scrolled away from there.
        ViewState.ScrollToMiddle(page);
        WaitForUpdates();
        var scrollPositions = ViewState.ReadScrollPositions(page);
        PointerEvents.Current.Move(default);
        // Holds the pointer down during the change, as in a drag, to find out whether the update
        // takes the press away from the player.
        PointerEvents.Current.Press();
        change();
        WaitForUpdates();
        // Must be read before Cancel, which ends the press itself.
        var isDragInterrupted = !PointerEvents.Current.Pointer.IsPressed;
        PointerEvents.Current.Cancel();
        // Compares the positions before ScrollToStart moves the lists on purpose.
        var changedPositions = ViewState.FindChanges(scrollPositions, ViewState.ReadScrollPositions(page)).ToList();
        // The reopened page shows its lists from the start, so the updated page has to be read in
        // the same position.
        ViewState.ScrollToStart(page);
        Host.Run(0.2f);
        var updated = ReadWidgets(page);
        UIMgr.instance.CloseUI(page);
        Host.Run(0.5f);
        var reopened = OpenAndRead();
        UIMgr.instance.CloseUI(page);
        Host.Run(0.5f);
        // If the page looks the same as before the change, the case proves nothing and counts as a
        // failure. Otherwise, a label that still reads 5 where the reopened page reads 6 gives two
        // lines, one with "lacks" and one with "still has". Except compares sets, so the order of
        // widgets and repeated lines don't count.
        return before.SequenceEqual(reopened) ? [$"{page} looks the same before and after the change"]
            : [.. reopened.Except(updated).Select(static line => "lacks " + line)
                .Concat(updated.Except(reopened).Select(static line => "still has " + line))
                .Concat(changedPositions)
                .Concat(isDragInterrupted ? [page + " interrupts the player's drag"] : [])
                .Take(MaxReportedDifferences)];

        List<string> OpenAndRead()
        {
            open();
            Screen(page);
            WaitForUpdates();
            return ReadWidgets(page);
        }
    }

    /// <summary>
    /// Runs the game until the client has received all pushes, and the replies to the requests that they triggered.
    /// </summary>
    private void WaitForUpdates()
    {
        // The request for the march queue serves as a marker: once it is answered, the pushes sent
        // before it have arrived. They may have made pages send requests of their own, so a second
        // round collects what those bring.
        for (var i = 0; i < 2; i++)
        {
            var world = Player.GetWorldController();
            world.ReqMarchQueueData();
            WaitFor(() => !world.isQueueAwaited && !GlobalManager.requestMgr.isBusy);
            Host.Run(0.5f);
        }
        // The last half second may have started another request, so the method checks once more
        // before it returns.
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

    /// <summary>
    /// Countdowns move on between two readings and would look like differences. The pattern removes
    /// times such as "2d 03:04:05", "12:34" and "5 seconds", so "2d 03:04:05 left" is compared as "
    /// left". Numbers without such a form stay in the text.
    /// </summary>
    [GeneratedRegex(@"(\d+d )?\d+:\d\d(:\d\d)?|\d+ seconds?")]
    private static partial Regex Time();
}
