/*
 * Puts open pages through attacks, upgrades, royal decrees, lost replies, broken connections and
 * events at alliance buildings. Most tests pass AssertPagesUpdate a list of cases, each with a
 * page, a way to open it and a change. The cases run in order on the same game state, so a later
 * one starts from what the earlier ones left behind. Changes are written in a transaction, through
 * Store, or sent as requests by the second player. Where no push reports a change, a ManualClock
 * is advanced by 61 seconds to make the page's reload due. What a comparison of two readings can't
 * show, such as a page closing by itself, is checked with separate waits.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Server;

namespace Movra.Game.Tests.Social;

// Tests updates after attacks, decrees of the king, and changes to the alliance's buildings.
public sealed partial class LiveUpdateTests
{
    [Fact]
    public void An_open_page_shows_what_an_attack_did()
    {
        // The same attack serves many cases because it causes fresh losses each time. A case fails
        // if its page looks the same before and after the change, so an event that happens only
        // once couldn't be shared like this.
        AssertPagesUpdate(
            ("CityWallStatisticsUI", static () => UICityWallStatistics.Show("B2", "25"), AttackWeakly),
            ("TrapRepairUI", static () => UITrapRepair.Show("B2", 25), AttackWeakly),
            ("DestroyTrapUI", () => UIDestroyTrap.Show(
                "T1", $"{Player.GetZubCityController().GetTrapnum("T1")}", UIDestroyTrap.Ready), AttackWeakly),
            ("TrapWorkShop1UI", static () => UITrapWorkShop1.Show("B2", "25"), AttackWeakly),
            ("CityDefenseWallUI", static () => UICityDefenseWall.Show("2"), AttackWeakly),
            ("CastleBuildingMilitaryInfoUI", static () => UICastleBuildingMilitaryInfo.Show("1"), AttackWeakly),
            ("SelectRefugeSoldierUI", static () => UISelectRefugeSoldier.Show("1", 1000), AttackWeakly),
            ("ChurchRevivalSoldierUI", static () => UIChurchRevivalSoldier.Show("8"), AttackWeakly),
            // The strong attack comes last, because it sets the wall on fire. After that, pages that show the wall
            // change all the time.
            ("HospitalCureSoldierUI", static () => UIHospitalCureSoldier.Show(""), AttackStrongly));

        // Fire is checked apart from the list above, since a burning wall would make two readings
        // differ even on a page that updates correctly.
        UICastleWallRepair.Show("2");
        var repair = Screen("CastleWallRepairUI");
        AttackStrongly();
        WaitFor(() => repair.xSubObject("FireState").ActiveInHierarchy);
        UICityWallStatistics.Show("B2", "25");
        var durability = Screen("CityWallStatisticsUI").xWidget<XList>("Info1")[0].Object.GetWidget<Label>("num");
        var durabilityBefore = durability.Text;
        // Nothing is changed here. The wait ends only if the number moves by itself while the page
        // stays open.
        WaitFor(() => durability.Text != durabilityBefore);

        void AttackWeakly() => InTransaction(static tx => Attack(tx, 100_000));

        void AttackStrongly() => InTransaction(static tx => Attack(tx, 5_000_000));
    }

    [Fact]
    public void An_open_page_shows_limits_raised_by_an_upgrade_of_the_castle_or_wall()
    {
        // Starts at level 9, because the upgrade of the castle to level 10 lets another hero defend the wall.
        SetLevel("1", 9);
        // The opening lambdas read the level whenever they run. The page left open therefore got
        // the old level, while the reopened one gets the new level, and they match only if the
        // open page picked up the new limits itself.
        AssertPagesUpdate(
            ("HeroGuardingCityUI", static () => UIHeroGuardingCity.Show(UICityDefenseWall.defHeroCount), Upgrade("1")),
            ("SelectRefugeSoldierUI", () => UISelectRefugeSoldier.Show(
                "1", TroopTable.GetBuildingEffect("B1", Level("1")).GetInt("soldier_limit")), Upgrade("1")),
            ("B2BuildingDetailUI", () => UIB2BuildingDetail.Show("B2", Level("2"), "2"), Upgrade("2")),
            ("CityWallStatisticsUI", () => UICityWallStatistics.Show("B2", $"{Level("2")}"), Upgrade("2")),
            ("TrapRepairUI", () => UITrapRepair.Show("B2", Level("2")), Upgrade("2")),
            ("TrapWorkShop1UI", () => UITrapWorkShop1.Show("B2", $"{Level("2")}"), Upgrade("2")),
            ("TrapWorkShopUI", () => UITrapWorkShop.Show(
                "T1", "900", TroopTable.GetBuildingEffect("B2", Level("2")).GetInt("trap_num")), Upgrade("2")));

        int Level(string slot) => Player.GetZubCityController().GetBuildLvByIdu(slot);
        void SetLevel(string slot, int level) =>
            Store.UpdatePropertySet(new JsonTree { [$"maincity.building_list.{slot}.build_lv"] = level });
        // The level is read when the action runs, not when the case is listed, so upgrades of one
        // slot add up: the castle goes from 9 to 10 in the first case and from 10 to 11 in the
        // second.
        Action Upgrade(string slot) => () => SetLevel(slot, Level(slot) + 1);
    }

    [Fact]
    public void An_open_page_shows_within_a_minute_what_the_king_or_another_alliance_does()
    {
        // Lets the test step over the reload interval of a minute without waiting for it.
        using var clock = new ManualClock { UtcNow = DateTimeOffset.UtcNow };
        // Lord 2 has to be king before the cases start, because the second client sends the
        // decrees in his name.
        InTransaction(static tx =>
        {
            Throne.Crown(tx.GetPlayer(2));
            tx.GetPlayer(2).ChangeGoods("D", 100_000);
        });
        // An alliance of 0 marks a lord without one. Leaving out 0 and the player's own alliance
        // finds a lord of a foreign alliance, and the index fails if there is none.
        var otherAllianceId = InTransaction(static tx =>
            tx.Lords.Where("alliance NOT IN (0, @0) LIMIT 1", tx.GetPlayer(1).AllianceId)[0].AllianceId);
        var castlePosition = InTransaction(static tx => tx.GetPlayer(2).Place);
        AssertPagesUpdate(
            ("KingdomTitleUI", static () => UIKingdomTitle.Show(1, false, ""), Decree("kingdomTitle uid=1_1&id=3")),
            ("KingdomRewardUI", static () => UIKingdomReward.Show(1, false, ""), Decree("kingdomReward uid=1_1&id=1")),
            ("KingdomNoticeUI", static () => UIKingdomNotice.Show(1), Decree("kingdomMessage msg=Hail")),
            ("KingdomEnhanceUI", static () => UIKingdomEnhance.Show("1"), Decree("kingdomEnhance id=1")),
            ("OthersStrongestUnionUI", () =>
                UIOthersStrongestUnion.Show($"{otherAllianceId}", false, false), ThenWaitAMinute(() =>
                InTransaction(tx =>
                    Movra.Server.Alliance.Find(tx, otherAllianceId)!.Settings["outer_message"] = "Hail"))),
            ("StrongestUnionDiplomaticMessageUI", () => UIStrongestUnionDiplomaticMessage.Show($"{otherAllianceId}"),
                ThenWaitAMinute(RequestByOther($"GroupAction.setGroupMessage gid={otherAllianceId}&msg=Hail"))),
            ("StrongestUnionPowerRankUI", () =>
                UIStrongestUnionPowerRank.Show("", Union.gid), ThenWaitAMinute(Strengthen)),
            ("ViewLordInfoUI", static () => UIViewLordInfo.Show("2_1"), ThenWaitAMinute(Strengthen)),
            ("PlayerCastleUI", () => UIPlayerCastle.Show(LoadCell(castlePosition)), ThenWaitAMinute(Strengthen)),
            ("HallowsRankUI", UIHallowRank.Show, ThenWaitAMinute(() => InTransaction(static tx => Hallows.Capture(
                tx.GetPlayer(2), tx.GetPlayer(Hallows.HoldersIn(tx, 1).Long("HALLOWS_2")))))));

        // Adds the common prefix, so "kingdomNotice"-like cases stay short: "kingdomEnhance id=1"
        // is sent as "WorldwarAction.kingdomEnhance id=1".
        Action Decree(string request) => ThenWaitAMinute(RequestByOther("WorldwarAction." + request));

        // Three cases share this change. It works for each of them because it adds to the army
        // again instead of setting a fixed size.
        void Strengthen() => InTransaction(static tx => tx.GetPlayer(2).ChangeSoldiers("S1", 500_000_000));

        // Makes a change and advances the clock by a minute. No push reports such changes, so the pages reload every
        // minute.
        Action ThenWaitAMinute(Action change) => () =>
        {
            // The change must come before the clock moves. Otherwise the reload could read the old
            // state, and the next one would be another minute away.
            change();
            clock.Advance(61);
            Host.Run(1);
        };
    }

    [Fact]
    public void An_open_page_ignores_lost_replies_and_closes_when_its_alliance_is_dissolved()
    {
        using var clock = new ManualClock { UtcNow = DateTimeOffset.UtcNow };
        var otherAllianceId = InTransaction(static tx => Movra.Server.Alliance.Find(tx, tx.Lords.Where(
            "alliance NOT IN (0, @0) LIMIT 1", tx.GetPlayer(1).AllianceId)[0].AllianceId)!.Id);
        UIOthersStrongestUnion.Show($"{otherAllianceId}", false, true);
        Screen(UIOthersStrongestUnion.Screen);
        WaitForUpdates();
        // The fault is added only after the page has loaded, so it hits the reload in the
        // background and not the first request.
        Faults.AddHttpFault("GroupAction.viewInfo", new Fault.LostReply(), times: 3);
        WaitForReload();
        // The player didn't ask for the reload, so its failure must stay silent and the page must
        // remain open with what it already shows.
        Assert.False(IsOpen("CommonTipUI") || IsOpen("AutoHiddenMessageUI"));
        Assert.True(IsOpen(UIOthersStrongestUnion.Screen));

        UIStrongestUnionMember.Show(UIStrongestUnionMember.Manage, Union.gid);
        Screen(UIStrongestUnionMember.Screen);
        WaitForUpdates();
        // Repeats the check with the member list of the player's own alliance, which loads through
        // a different request.
        Faults.AddHttpFault("GroupAction.member", new Fault.LostReply(), times: 3);
        WaitForReload();
        Assert.False(IsOpen("CommonTipUI"));
        UIMgr.instance.CloseUI(UIStrongestUnionMember.Screen);

        // The page of the other alliance has been open since the start of the test. Its next
        // reload finds the alliance gone, and then it has to say so and close.
        InTransaction(tx => Movra.Server.Alliance.Find(tx, otherAllianceId)!.Dissolve());
        WaitForReload();
        WaitForMessage("alliance_dissolved");
        Assert.False(IsOpen(UIOthersStrongestUnion.Screen));

        // Waits until requests have ended as well, so the assertions that follow see how the page
        // dealt with the reply.
        void WaitForReload()
        {
            clock.Advance(61);
            Host.Run(1);
            WaitForUpdates();
        }
    }

    [Fact]
    public void An_open_page_shows_what_an_ally_did_while_the_connection_was_broken()
    {
        // Both pages are compared during an impeachment, so the client must know of it before the
        // first reading.
        InTransaction(static tx => tx.GetPlayer(1).Alliance!.Impeach(1));
        WaitFor(Union.IsShowImpeachVoteBtn);
        AssertPagesUpdate(
            ("StrongestUnionUI", () => UIStrongestUnion.Show(), WhileDisconnected(1)),
            ("StrongestUnionFunctionUI", () =>
                UIStrongestUnionFunction.Show("", "", "", Union.group), WhileDisconnected(2)));

        // Changes the leader after a restart of the server, while the client is disconnected. The new server can't
        // resend what the client missed, so the pages have to reload.
        Action WhileDisconnected(long leaderId) => () =>
        {
            var socket = Player.Need<ZubSocketController>();
            StopServer();
            RestartServer();
            InTransaction(tx => tx.GetPlayer(1).Alliance!.SetRank(leaderId, AllianceRank.Leader));
            // Waits for the loss of the connection first, because the flag may still be true from
            // the old server when this line is reached.
            WaitFor(() => !socket.isConnected);
            // The player is lord 1, so this waits for IsLeader to be true after
            // WhileDisconnected(1) and false after WhileDisconnected(2). Lord 2 leads at the
            // start, which makes both cases real changes.
            WaitFor(() => socket.isConnected && Union.IsLeader == (leaderId == 1));
        };
    }

    [Fact]
    public void Open_pages_of_the_kings_powers_update_when_the_king_changes()
    {
        var castlePosition = InTransaction(static tx => tx.GetPlayer(FindAlly(tx)).Place);
        // The player must be king before the first case. From there the cases alternate between
        // lords 2 and 1, so each coronation really changes the king.
        Crown(1)();
        AssertPagesUpdate(
            ("KingdomTitleUI", static () => UIKingdomTitle.Show(1, true, ""), Crown(2)),
            ("KingdomRewardUI", static () => UIKingdomReward.Show(1, true, ""), Crown(1)),
            ("KingdomRewardUI", static () => UIKingdomReward.Show(1, true, ""), Crown(2)),
            ("KingdomEnhanceUI", static () => UIKingdomEnhance.Show("1"), Crown(1)),
            ("KingdomNoticeUI", static () => UIKingdomNotice.Show(1), Crown(2)),
            ("StrongestUnionManagerUI", () => UIStrongestUnionManager.Show(JsonTree.Parse(
                """{"uid":"2_1","name":"other","k":1,"status":"9"}""")!, null), Crown(1)),
            ("WorldPlayerInteractUI", static () => UIWorldPlayerInteract.Show(JsonTree.Parse(
                """{"lord_data":{"uidk":"2_1","k":1}}""")!), Crown(2)),
            ("PlayerCastleUI", () => UIPlayerCastle.Show(LoadCell(castlePosition)), Crown(1)));

        Crown(1)();
        UIStrongestUnionMember.Show(UIStrongestUnionMember.KingdomTitle, Union.gid, 3);
        Screen(UIStrongestUnionMember.Screen);
        WaitForUpdates();
        Crown(2)();
        // Choosing a member for a title is up to the king, so this page has to close when he loses
        // the throne, not just update.
        WaitFor(() => !IsOpen(UIStrongestUnionMember.Screen));

        Action Crown(long lordId) => () => InTransaction(tx => Throne.Crown(tx.GetPlayer(lordId)));
    }

    [Fact]
    public void An_open_page_shows_what_happens_to_a_building_of_the_alliance()
    {
        var sitePosition = InTransaction(static tx =>
            Site.Create(tx.GetPlayer(1).Alliance!, tx.Cells.RandomFreePlace(1, tx.Random), "UB9", isFinished: true)
                .Place);
        // Describes the site in the form of a map record, for the pages that are opened with a
        // record instead of a position.
        var siteData = JsonTree.Create("k", 1, "x", sitePosition.X, "y", sitePosition.Y, "tp", (int)MAP_TP.GUILD_FLAG,
            "buildId", "UB9");
        // Each case must differ from the one before: the hit points fall to 90% and then to 80%,
        // and the two armies that join belong to different lords, an ally and lord 2.
        AssertPagesUpdate(
            ("UnionBuildingOperationUI", () =>
                UIUnionBuildingOperation.Show(LoadCell(sitePosition), null!), ReduceHpTo(0.9)),
            ("UnionFortressDetailUI", () => UIUnionFortressDetail.Show(siteData), ReduceHpTo(0.8)),
            ("UnionBuildingBuildUI", () =>
                UIUnionBuildingBuild.ShowKXY(MAP_TP.GUILD_FLAG, "UB9", 1, sitePosition.X, sitePosition.Y),
                Join(FindAlly)),
            ("UnionBuildGarrisonUI", () => UIUnionBuildGarrison.Show(MAP_TP.GUILD_FLAG, siteData, siteData),
                Join(static _ => 2)));

        // AssertPagesUpdate has closed these pages, so they are opened again, both at once, to see
        // that the razing closes the two of them.
        UIUnionBuildingBuild.ShowKXY(MAP_TP.GUILD_FLAG, "UB9", 1, sitePosition.X, sitePosition.Y);
        Screen(UIUnionBuildingBuild.Screen);
        UIUnionBuildGarrison.Show(MAP_TP.GUILD_FLAG, siteData, siteData);
        Screen(UIUnionBuildGarrison.Screen);
        WaitForUpdates();
        InTransaction(tx => Site.At(tx, sitePosition)!.Raze());
        WaitFor(() => !IsOpen(UIUnionBuildGarrison.Screen) && !IsOpen(UIUnionBuildingBuild.Screen));

        Action ReduceHpTo(double fraction) => () => InTransaction(tx =>
        {
            var site = Site.At(tx, sitePosition)!;
            site.Hp = site.MaxHp * fraction;
            site.Update();
        });
        // Takes a function instead of an id because FindAlly needs the transaction, which exists
        // only when the action runs.
        Action Join(Func<Transaction, long> findLord) => () => InTransaction(tx =>
        {
            var ally = tx.GetPlayer(findLord(tx));
            tx.Marches.Send(ally, MarchType.JoinBuilding, sitePosition, Army.FromSpareSoldiers(ally, 100));
        });
    }

    /// <summary>
    /// Lets a lord without an alliance attack the player's castle and settles the fight at once.
    /// The condition id &gt; 2 leaves out the two players. A larger number of soldiers means a
    /// heavier defeat for the castle.
    /// </summary>
    private static void Attack(Transaction tx, long soldiers)
    {
        var castleCell = tx.Cells.At(tx.GetPlayer(1).Place);
        var enemy = tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 1")[0].Id);
        // The soldiers must be added before the march is sent, since the army is made up of
        // exactly this number.
        enemy.ChangeSoldiers("S1", soldiers);
        var march = tx.Marches.Send(enemy, MarchType.Attack, castleCell.Place, new Army([("S1", soldiers)], []));
        // Calls the arrival directly, so the test needn't wait for the army to travel.
        march.Handler.OnArrived(march, castleCell);
        // Removes the army after the fight, so no march is left over that could alter the pages of
        // later cases.
        tx.Marches.Disband(march);
    }
}
