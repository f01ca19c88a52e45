/*
 * Plays alliance wars on the map through the helpers of WarTest, against a server in the same
 * process. A test enters the map, acts by taps or changes the world directly in a server
 * transaction, and then waits until the client shows the outcome. Advance moves the clock,
 * requests the marches anew and waits for a condition, so hours pass without real waiting. Times
 * come from the client's Now and from the end times in the march data, which have to be read again
 * after each phase.
 */
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>
/// Tests rallies, reinforcements and wonders by tapping, with a real server whose clock the test controls.
/// </summary>
public sealed class WarFlowTests : WarTest
{
    /// <summary>
    /// The same id finds the wonder in the client's configuration, through TapWonder, and on the
    /// server, through Wonder.Find.
    /// </summary>
    private const string ObeliskId = "201";

    [Fact]
    public void A_leader_wins_a_wonder_with_a_rally_and_the_alliance_lists_it()
    {
        EnterMap();
        var soldiers = StartRally(ObeliskId);
        var chat = GlobalManager.main_actor!.GetChatController().GetMessages(ChatController.UnionChannel);
        Assert.Contains(chat, static line => line.GetInt("tpId") == 34);
        // The screen that StartRally left open is closed first, so that the link has to open it
        // again.
        Screens.CloseUI(UIRallyShow.Screen);
        Links.Follow("event:SHOW_RALLY," + World.rallyList.Single());
        Tap(UIRallyShow.Screen, "Withdraw");
        // StartRally ended with five rows, so one participant has gone. The four that remain are
        // expected again in the garrison.
        WaitFor(() => CountRows(UIRallyShow.Screen, "list") == 4);
        Screens.CloseUI(UIStrongestUnionWarInfo.Screen);
        Screens.CloseUI(UIStrongestUnion.Screen);

        // While the rally gathers, endTime is the end of the gathering. Once isGo is 1 it is the
        // end of the march, so the next step reads it again instead of keeping the first value.
        Advance(Rally.GetInt("publisher.endTime") - Now, () => Rally.GetInt("publisher.isGo") == 1);
        Advance(Rally.GetInt("publisher.endTime") - Now,
            () => World.rallyList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen));
        TapWonder(ObeliskId);
        Tap(WonderPanel, "GarrisonDetailBtn");
        WaitFor(() => Screens.IsUIActive(UIWonderGarrison.Screen) && CountRows(UIWonderGarrison.Screen, "list") == 4);
        // The upper bound of soldiers - 1 proves that at least one of the leader's soldiers is not
        // back home.
        Assert.InRange(CountSoldiersAtHome(), 0, soldiers - 1);
        Tap(UIWonderGarrison.Screen, "Close");

        // The balance is read before the clock moves, because the wait below expects exactly 300
        // more after 1200 seconds.
        var diamonds = Store.GetInt("user_info.score.D");
        Advance(1200, () =>
            Store.GetInt("user_info.score.D") == diamonds + 300 && Store.GetFloat("update_buff.10_R_yield") >= 0.1f);
        Tap("UIMainUI", "UNION/Icon");
        // The alliance is expected to hold two wonders now. The tap below takes the row with index
        // 1, the second one.
        WaitFor(() => Store.GetSubJsonTreeList("group.wonder").Count == 2);
        Tap(UIStrongestUnion.Screen, "UnionWonder");
        Tap("StrongestUnionWonderUI_new_map", "xlist/1/btn");
        TapWonder(ObeliskId);
        Tap(WonderPanel, "DetailBtn2");
        Tap("WonderDetailUI", "DetailBtn");
        WaitFor(() => Screens.IsUIActive("WonderRuleUI_new_map"));
    }

    [Fact]
    public void Pages_that_were_opened_from_an_allys_profile_show_places_on_a_free_map()
    {
        EnterMap();
        // The test's player has id 1, so "id > 1" in the same alliance picks somebody else. The
        // client knows players by Uidk, which is why that is returned and not the id.
        var ally = InTransaction(static tx => tx.GetPlayer(
            tx.Lords.Where("alliance = @0 AND id > 1 LIMIT 1", tx.GetPlayer(1).AllianceId)[0].Id).Uidk);
        UIReadPersonEmail.Show("K:1 X:20 Y:30", null, JsonTree.Create("uidk", ally));
        Tap("ReadPersonEmailUI", "SendBtn");
        WaitForWidget("ReadPersonEmailUI", "lines/0/ours/bubble");
        // Each inner list is one route from the profile to a place on the map: the alliance's
        // wonders, its buildings, or the position in the mail sent above.
        foreach (var taps in ((string Screen, string Widget)[][])
        [
            [("ViewLordInfoUI", "viewBtn1"), (UIStrongestUnion.Screen, "UnionWonder"),
                ("StrongestUnionWonderUI_new_map", "xlist/0/btn")],
            [("ViewLordInfoUI", "viewBtn1"), (UIStrongestUnion.Screen, "UnionBuildingBtn"),
                (UIUnionBuilding.Screen, "7/list/0")],
            [("ViewLordInfoUI", "viewBtn2"), ("ReadPersonEmailUI", "lines/0/ours/bubble")],
        ])
        {
            // The profile is opened anew for each route, since the previous one ended on the map.
            UIViewLordInfo.Show(ally);
            foreach (var (screen, widget) in taps)
                Tap(screen, widget);
            // A route counts as finished when no screen is still opening, so the next profile does
            // not meet a half-opened one.
            WaitFor(() => Screens.openingUICount == 0);
        }
    }

    [Fact]
    public void An_open_wonder_can_be_attacked_as_soon_as_its_contest_begins()
    {
        EnterMap();
        // Of the wonders that are still closed, the one that opens first is taken, which keeps the
        // jump of the clock short.
        var (id, opening) = InTransaction(static tx => Wonder.AllOf(tx, 1).Where(static wonder => !wonder.IsOpen)
            .Select(static wonder => (wonder.Id, (int)wonder.NextOpening)).MinBy(static next => next.Item2));
        // The client rounds the time up, so its countdown ends 0.3 seconds early.
        Advance(opening - Now - 5.3, () => Now == opening - 5);
        TapWonder(id);
        var timer = WaitForWidget(WonderPanel, "Timer").Need<XCountdown>();
        // The clock stood about 5.3 seconds before the opening, so these 5 seconds leave it about
        // 0.3 seconds short: the countdown is over, but the contest has not begun. The last step
        // of 1 second passes the opening by about 0.7 seconds, and the button must appear.
        Advance(5, () => timer.m_state == XCountdown.STATE.OVER);
        Host.Run(0.5f);
        Advance(1, () => Screens.GetUI(WonderPanel)!.Need("AttachBtn").ActiveInHierarchy);
    }

    [Fact]
    public void A_report_explains_why_an_army_that_missed_a_rally_returns()
    {
        EnterMap();
        InTransaction(static tx =>
        {
            var me = tx.GetPlayer(1);
            var ally = tx.GetPlayer(
                tx.Lords.Where("alliance = @0 AND id > 1 ORDER BY castle DESC LIMIT 1", me.AllianceId)[0].Id);
            // The army has to be still on its way when the rally leaves after 300 seconds. Of 20
            // random free places, the one farthest from the ally is taken, adding the distances in
            // x and y: 30 and 40 away counts as 70.
            me.MoveTo(Enumerable.Range(0, 20).Select(_ => tx.Cells.RandomFreePlace(1, tx.Random))
                .MaxBy(place => Math.Abs(place.X - ally.Place.X) + Math.Abs(place.Y - ally.Place.Y)));
            tx.Marches.Send(ally, MarchType.Rally, Wonder.Find(tx, 1, ObeliskId)!.Place,
                Army.FromSpareSoldiers(ally, 100),
                new JsonObject { ["lastTime"] = 300, ["onTime"] = 1 });
        });
        WaitFor(() => World.massDic.Count == 1);
        // Counted before the player's own army leaves, so that the end of the test can check that
        // everyone came back.
        var soldiers = CountSoldiersAtHome();
        UIRallyShow.Show(World.massDic.Keys.Single());
        Tap(UIRallyShow.Screen, "btn");
        AcceptWarFever(ArmyScreen);
        Tap(ArmyScreen, "SelectSoldier");
        Tap(ArmyScreen, "BattleBtn");
        WaitFor(() => World.marchQueueList.Count == 1);

        // One second more than the rally's lastTime of 300, so the rally has left and the army
        // must have turned round.
        Advance(301, () => new QueuedMarch(World.marchQueueList[0]).Phase == MarchTo.MARCH_TO_BACK);
        UIEmail.Show((int)MailKind.Battle);
        Assert.Equal("report_rally_missed_title", WaitForWidget("EmailUI", "subject").Need<Label>().Text);
        Advance(301, () => World.marchQueueList.Count == 0 && CountSoldiersAtHome() == soldiers);
    }

    [Fact]
    public void A_rally_goes_on_when_the_server_restarts()
    {
        EnterMap();
        StartRally(ObeliskId);

        StopServer();
        RestartServer();

        // StartRally checked a gathering time of 600 seconds and used up 60 of them, so 600 more
        // are enough to reach the departure after the restart.
        Advance(600, () => Rally.GetInt("publisher.isGo") == 1);
        Assert.Equal(5, CountRows(UIRallyShow.Screen, "list"));
    }

    [Fact]
    public void New_buildings_and_rallies_of_the_alliance_appear_at_once_for_members()
    {
        EnterMap();
        var union = GlobalManager.main_actor!.GetUnionController();
        // The building and the ally's rally are made on the server, without a tap by the player,
        // so the client can learn of them only from the server. The place is returned for the
        // comparison below.
        var flagPosition = InTransaction(static tx =>
        {
            var me = tx.GetPlayer(1);
            var ally = tx.GetPlayer(tx.Lords.Where("alliance = @0 AND id > 1 LIMIT 1", me.AllianceId)[0].Id);
            var place = tx.Cells.NearestFreePlace(me.Place)!.Value;
            Site.Create(me.Alliance!, place, "UB9", isFinished: true).Update();
            tx.Marches.Send(
                ally, MarchType.Rally, Wonder.Find(tx, 1, ObeliskId)!.Place, Army.FromSpareSoldiers(ally, 100),
                new JsonObject { ["lastTime"] = 300 });
            return place;
        });
        WaitFor(() => World.rallyList.Count == 1);
        // The position includes the map's number: a flag at 12, 34 must be found as (1, 12, 34).
        WaitFor(() =>
            union.GetUnionBuildingByType(MAP_TP.GUILD_FLAG)
                .Exists(entry => entry.GetPosition() == (1, flagPosition.X, flagPosition.Y)));
        UIRallyShow.Show(World.rallyList.Single());
        WaitFor(() => CountRows(UIRallyShow.Screen, "list") == 1);

        // The id is taken along and not the alliance itself, so that the next transaction can look
        // the alliance up for itself.
        var allianceId = InTransaction(static tx =>
        {
            var formerAlliance = tx.GetPlayer(1).Alliance!;
            formerAlliance.Remove(tx.GetPlayer(1));
            return formerAlliance.Id;
        });
        // Leaving the alliance must empty the list and also close the rally's screen that is still
        // open.
        WaitFor(() => World.rallyList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen));
        InTransaction(tx => Movra.Server.Alliance.Find(tx, allianceId)!.Admit(tx.GetPlayer(1)));
        WaitFor(() => World.rallyList.Count == 1);
    }

    [Fact]
    public void A_player_reinforces_an_ally_from_his_embassy_and_calls_the_soldiers_back()
    {
        EnterMap();
        var soldiers = CountSoldiersAtHome();
        UISupportLegion.Show("24");
        Tap(UISupportLegion.Screen, "SupportBtn");
        Tap("StrongestUnionMemberUI", "ManagerBtn");
        AcceptWarFever(UIWorldSupportAlly.Screen);
        // The limit arrives after the screen opens. Until then the label is empty or "0/0", and a
        // tap on the button would come too early.
        WaitFor(() => Screens.IsUIActive(UIWorldSupportAlly.Screen)
            && Screens.GetUI(UIWorldSupportAlly.Screen)!.GetWidget<Label>("SupportLimit").Text is not ("" or "0/0"));
        Tap(UIWorldSupportAlly.Screen, "SupportBtn");
        SendArmy();

        WaitForArrival();
        UIMarchInfo.ShowUI();
        Tap("MarchInfoUI", "FuncBtn");
        WaitFor(() => new QueuedMarch(World.marchQueueList[0]).Phase == MarchTo.MARCH_TO_BACK);
        // The army has turned round, so eTime is now the time of its return and not of its arrival
        // at the ally.
        Advance(World.marchQueueList[0].GetInt("eTime") - Now, () => CountSoldiersAtHome() == soldiers);
    }

    [Fact]
    public void The_ancient_realm_is_announced_to_a_client_that_stays_signed_in()
    {
        EnterMap();
        Assert.False(World.IsAncientPreparationPeriod());
        // The client is not started again between the steps. After 172,800 seconds it must know of
        // the preparation, and after as many again the donation data must be there.
        Advance(2 * 86400, World.IsAncientPreparationPeriod);
        Assert.True(GlobalManager.main_actor!.GetFeatureController().CheckFeatureIsUnlock("ANCIENT2"));
        Advance(2 * 86400, () => !World.DonateView.IsEmpty);
    }
}
