using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Server;

namespace Movra.Game.Tests.Social;

// Enemies, the king, and the alliance's buildings.
public sealed partial class LiveUpdateTests
{
    [Fact]
    public void An_open_page_shows_what_an_attack_did()
    {
        AssertFollowed(
            ("CityWallStatisticsUI", static () => UICityWallStatistics.Show("B2", "25"), Repelled),
            ("TrapRepairUI", static () => UITrapRepair.Show("B2", 25), Repelled),
            ("DestroyTrapUI", () => UIDestroyTrap.Show(
                "T1", $"{Player.GetZubCityController().GetTrapnum("T1")}", UIDestroyTrap.Ready), Repelled),
            ("TrapWorkShop1UI", static () => UITrapWorkShop1.Show("B2", "25"), Repelled),
            ("CityDefenseWallUI", static () => UICityDefenseWall.Show("2"), Repelled),
            ("CastleBuildingMilitaryInfoUI", static () => UICastleBuildingMilitaryInfo.Show("1"), Repelled),
            ("SelectRefugeSoldierUI", static () => UISelectRefugeSoldier.Show("1", 1000), Repelled),
            ("ChurchRevivalSoldierUI", static () => UIChurchRevivalSoldier.Show("8"), Repelled),
            // From here on the wall burns, and pages that show it change from one look to the next.
            ("HospitalCureSoldierUI", static () => UIHospitalCureSoldier.Show(""), Defeated));

        UICastleWallRepair.Show("2");
        var repair = Screen("CastleWallRepairUI");
        Defeated();
        WaitFor(() => repair.xSubObject("FireState").ActiveInHierarchy);
        UICityWallStatistics.Show("B2", "25");
        var durability = Screen("CityWallStatisticsUI").xWidget<XList>("Info1")[0].Object.GetWidget<Label>("num");
        var told = durability.Text;
        WaitFor(() => durability.Text != told);

        void Repelled() => InTransaction(static tx => Attack(tx, 100_000));

        void Defeated() => InTransaction(static tx => Attack(tx, 5_000_000));
    }

    [Fact]
    public void An_open_page_shows_the_room_that_an_upgrade_of_the_castle_or_wall_gives()
    {
        // The castle's tenth level lets another hero defend the wall.
        SetLevel("1", 9);
        AssertFollowed(
            ("HeroGuardingCityUI", static () => UIHeroGuardingCity.Show(UICityDefenseWall.defHeroCount), Rise("1")),
            ("SelectRefugeSoldierUI", () => UISelectRefugeSoldier.Show(
                "1", TroopRules.Effect("B1", Level("1")).GetInt("soldier_limit")), Rise("1")),
            ("B2BuildingDetailUI", () => UIB2BuildingDetail.Show("B2", Level("2"), "2"), Rise("2")),
            ("CityWallStatisticsUI", () => UICityWallStatistics.Show("B2", $"{Level("2")}"), Rise("2")),
            ("TrapRepairUI", () => UITrapRepair.Show("B2", Level("2")), Rise("2")),
            ("TrapWorkShop1UI", () => UITrapWorkShop1.Show("B2", $"{Level("2")}"), Rise("2")),
            ("TrapWorkShopUI", () => UITrapWorkShop.Show(
                "T1", "900", TroopRules.Effect("B2", Level("2")).GetInt("trap_num")), Rise("2")));

        int Level(string slot) => Player.GetZubCityController().GetBuildLvByIdu(slot);
        void SetLevel(string slot, int level) =>
            Store.UpdatePropertySet(new JsonTree { [$"maincity.building_list.{slot}.build_lv"] = level });
        Action Rise(string slot) => () => SetLevel(slot, Level(slot) + 1);
    }

    [Fact]
    public void An_open_page_shows_within_a_minute_what_the_king_or_another_alliance_does()
    {
        using var clock = new ManualClock { UtcNow = DateTimeOffset.UtcNow };
        InTransaction(static tx =>
        {
            Throne.Crown(tx.PlayerOf(2));
            tx.PlayerOf(2).Change("D", 100_000);
        });
        var rivals = InTransaction(static tx =>
            tx.Lords.Where("alliance NOT IN (0, @0) LIMIT 1", tx.PlayerOf(1).AllianceId)[0].Alliance);
        var castle = InTransaction(static tx => tx.PlayerOf(2).Place);
        AssertFollowed(
            ("KingdomTitleUI", static () => UIKingdomTitle.Show(1, false, ""), Decrees("kingdomTitle uid=1_1&id=3")),
            ("KingdomRewardUI", static () => UIKingdomReward.Show(1, false, ""), Decrees("kingdomReward uid=1_1&id=1")),
            ("KingdomNoticeUI", static () => UIKingdomNotice.Show(1), Decrees("kingdomMessage msg=Hail")),
            ("KingdomEnhanceUI", static () => UIKingdomEnhance.Show("1"), Decrees("kingdomEnhance id=1")),
            ("OthersStrongestUnionUI", () => UIOthersStrongestUnion.Show($"{rivals}", false, false), Later(() =>
                InTransaction(tx => Movra.Server.Alliance.Find(tx, rivals)!.Settings["outer_message"] = "Hail"))),
            ("StrongestUnionDiplomaticMessageUI", () => UIStrongestUnionDiplomaticMessage.Show($"{rivals}"),
                Later(By($"GroupAction.setGroupMessage gid={rivals}&msg=Hail"))),
            ("StrongestUnionPowerRankUI", () => UIStrongestUnionPowerRank.Show("", Union.gid), Later(Strengthen)),
            ("ViewLordInfoUI", static () => UIViewLordInfo.Show("2_1"), Later(Strengthen)),
            ("PlayerCastleUI", () => UIPlayerCastle.Show(LookAt(castle)), Later(Strengthen)),
            ("HallowsRankUI", UIHallowRank.Show, Later(() => InTransaction(static tx => Hallows.Capture(
                tx.PlayerOf(2), tx.PlayerOf(Hallows.In(tx, 1).Long("HALLOWS_2")))))));

        Action Decrees(string deed) => Later(By("WorldwarAction." + deed));

        void Strengthen() => InTransaction(static tx => tx.PlayerOf(2).ChangeSoldiers("S1", 500_000_000));

        // Nobody tells of them, so the pages ask each minute.
        Action Later(Action deed) => () =>
        {
            deed();
            clock.Advance(61);
            Host.Run(1);
        };
    }

    [Fact]
    public void An_open_page_bears_a_lost_line_in_silence_and_goes_with_the_alliance_that_it_shows()
    {
        using var clock = new ManualClock { UtcNow = DateTimeOffset.UtcNow };
        var rivals = InTransaction(static tx => Movra.Server.Alliance.Find(tx, tx.Lords.Where(
            "alliance NOT IN (0, @0) LIMIT 1", tx.PlayerOf(1).AllianceId)[0].Alliance)!.Id);
        UIOthersStrongestUnion.Show($"{rivals}", false, true);
        Screen(UIOthersStrongestUnion.Screen);
        Settle();
        Faults.Http("GroupAction.viewInfo", new Fault.LostReply(), times: 3);
        AskAgain();
        Assert.False(IsOpen("CommonTipUI") || IsOpen("AutoHiddenMessageUI"));
        Assert.True(IsOpen(UIOthersStrongestUnion.Screen));

        UIStrongestUnionMember.Show(UIStrongestUnionMember.Manage, Union.gid);
        Screen(UIStrongestUnionMember.Screen);
        Settle();
        Faults.Http("GroupAction.member", new Fault.LostReply(), times: 3);
        AskAgain();
        Assert.False(IsOpen("CommonTipUI"));
        UIMgr.instance.CloseUI(UIStrongestUnionMember.Screen);

        InTransaction(tx => Movra.Server.Alliance.Find(tx, rivals)!.Dissolve());
        AskAgain();
        WaitForMessage("alliance_dissolved");
        Assert.False(IsOpen(UIOthersStrongestUnion.Screen));

        void AskAgain()
        {
            clock.Advance(61);
            Host.Run(1);
            Settle();
        }
    }

    [Fact]
    public void An_open_page_shows_what_an_ally_did_while_the_line_was_down()
    {
        InTransaction(static tx => tx.PlayerOf(1).Alliance!.Impeach(1));
        WaitFor(Union.IsShowImpeachVoteBtn);
        AssertFollowed(
            ("StrongestUnionUI", () => UIStrongestUnion.Show(), Unheard(1)),
            ("StrongestUnionFunctionUI", () => UIStrongestUnionFunction.Show("", "", "", Union.group), Unheard(2)));

        // A server that starts anew has forgotten what it told nobody.
        Action Unheard(long leader) => () =>
        {
            var socket = Player.Need<ZubSocketController>();
            StopServer();
            RestartServer();
            InTransaction(tx => tx.PlayerOf(1).Alliance!.SetRank(leader, Rank.Leader));
            WaitFor(() => !socket.isConnected);
            WaitFor(() => socket.isConnected && Union.IsLeader == (leader == 1));
        };
    }

    [Fact]
    public void The_open_pages_of_the_kings_powers_follow_the_crown()
    {
        var castle = InTransaction(static tx => tx.PlayerOf(Ally(tx)).Place);
        Crown(1)();
        AssertFollowed(
            ("KingdomTitleUI", static () => UIKingdomTitle.Show(1, true, ""), Crown(2)),
            ("KingdomRewardUI", static () => UIKingdomReward.Show(1, true, ""), Crown(1)),
            ("KingdomRewardUI", static () => UIKingdomReward.Show(1, true, ""), Crown(2)),
            ("KingdomEnhanceUI", static () => UIKingdomEnhance.Show("1"), Crown(1)),
            ("KingdomNoticeUI", static () => UIKingdomNotice.Show(1), Crown(2)),
            ("StrongestUnionManagerUI", () => UIStrongestUnionManager.Show(JsonTree.Parse(
                """{"uid":"2_1","name":"other","k":1,"status":"9"}""")!, null), Crown(1)),
            ("WorldPlayerInteractUI", static () => UIWorldPlayerInteract.Show(JsonTree.Parse(
                """{"lord_data":{"uidk":"2_1","k":1}}""")!), Crown(2)),
            ("PlayerCastleUI", () => UIPlayerCastle.Show(LookAt(castle)), Crown(1)));

        Crown(1)();
        UIStrongestUnionMember.Show(UIStrongestUnionMember.KingdomTitle, Union.gid, 3);
        Screen(UIStrongestUnionMember.Screen);
        Settle();
        Crown(2)();
        WaitFor(() => !IsOpen(UIStrongestUnionMember.Screen));

        Action Crown(long lord) => () => InTransaction(tx => Throne.Crown(tx.PlayerOf(lord)));
    }

    [Fact]
    public void An_open_page_shows_what_befalls_a_building_of_the_alliance()
    {
        var at = InTransaction(static tx =>
            Site.Create(tx.PlayerOf(1).Alliance!, tx.Cells.FreePlace(1, tx.Random), "UB9", isFinished: true).Place);
        var place = JsonTree.Create("k", 1, "x", at.X, "y", at.Y, "tp", (int)MAP_TP.GUILD_FLAG, "buildId", "UB9");
        AssertFollowed(
            ("UnionBuildingOperationUI", () => UIUnionBuildingOperation.Show(LookAt(at), null!), Damaged(0.9)),
            ("UnionFortressDetailUI", () => UIUnionFortressDetail.Show(place), Damaged(0.8)),
            ("UnionBuildingBuildUI", () => UIUnionBuildingBuild.ShowKXY(MAP_TP.GUILD_FLAG, "UB9", 1, at.X, at.Y),
                Joined(Ally)),
            ("UnionBuildGarrisonUI", () => UIUnionBuildGarrison.Show(MAP_TP.GUILD_FLAG, place, place),
                Joined(static _ => 2)));

        UIUnionBuildingBuild.ShowKXY(MAP_TP.GUILD_FLAG, "UB9", 1, at.X, at.Y);
        Screen(UIUnionBuildingBuild.Screen);
        UIUnionBuildGarrison.Show(MAP_TP.GUILD_FLAG, place, place);
        Screen(UIUnionBuildGarrison.Screen);
        Settle();
        InTransaction(tx => Site.At(tx, at)!.Raze());
        WaitFor(() => !IsOpen(UIUnionBuildGarrison.Screen) && !IsOpen(UIUnionBuildingBuild.Screen));

        Action Damaged(double share) => () => InTransaction(tx =>
        {
            var site = Site.At(tx, at)!;
            site.Hp = site.MaxHp * share;
            site.Update();
        });
        Action Joined(Func<Transaction, long> lord) => () => InTransaction(tx =>
        {
            var ally = tx.PlayerOf(lord(tx));
            tx.Marches.Send(ally, MarchType.JoinBuilding, at, Army.Spare(ally, 100));
        });
    }

    private static void Attack(Transaction tx, long soldiers)
    {
        var castle = tx.Cells.At(tx.PlayerOf(1).Place);
        var enemy = tx.PlayerOf(tx.Lords.Where("kingdom = 1 AND id > 2 AND alliance = 0 LIMIT 1")[0].Id);
        enemy.ChangeSoldiers("S1", soldiers);
        var march = tx.Marches.Send(enemy, MarchType.Attack, castle.Place, new Army([("S1", soldiers)], []));
        march.Handler.Arrive(march, castle);
        tx.Marches.Disband(march);
    }
}
