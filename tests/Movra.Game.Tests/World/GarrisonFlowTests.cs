using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Troops in castles and wonders, and the throne, by taps.</summary>
public sealed class GarrisonFlowTests() : WarTest("WONDER_GREAT")
{
    private const string Garrison = UIWonderGarrison.Screen, Great = "100";

    [Fact]
    public void Allies_troops_in_the_castle_are_seen_and_sent_home()
    {
        EnterMap();
        var end = InTransaction(tx =>
            Allies(tx).Zip([MarchType.Garrison, MarchType.Reinforce], (ally, type) => tx.Marches.Send(
                ally, type, tx.PlayerOf(1).Place,
                Army.Spare(ally, 200) with { Heroes =
                    [.. ally.Heroes.Take(type == MarchType.Garrison ? 3 : 0).Select(hero => hero.Id)] }).End).Max());
        Advance((int)end - Now, () => World.helpFormation.GetString("holdLord.uid") != "");

        World.ReqEmbassyHelp(World, answer => UIStationLegions.Show(answer.ps));
        WaitFor(() => Screens.IsUIActive("StationLegionsUI") && Rows("StationLegionsUI", "HeroList") == 3);
        Tap("StationLegionsUI", "btn_back");
        UISupportLegion.Show("24");
        Tap(UISupportLegion.Screen, "EmbassyRepatriate");
        Agree();

        WaitFor(() =>
            World.helpFormation.IsEmpty && InTransaction(tx => tx.Marches.StayingAt(tx.PlayerOf(1).Place).Count) == 0);
    }

    [Fact]
    public void A_member_joins_the_garrison_of_a_wonder_leaves_it_takes_its_lead_and_gives_it_up()
    {
        EnterMap();
        // Its garrison goes home when it has been held for an hour.
        InTransaction(tx => tx.PlayerOf(1).MoveTo(tx.Cells.FreeNear(Wonder.Find(tx, 1, Great)!.Place)!.Value));
        var end = InTransaction(tx =>
        {
            var (great, ally) = (Wonder.Find(tx, 1, Great)!, Allies(tx)[0]);
            great.TransferTo(ally.AllianceId, ally.Id);
            return tx.Marches.Send(ally, MarchType.Defend, great.Place, Army.Spare(ally, 100)).End;
        });
        Advance((int)end - Now, () => Holders() == 1);

        Enter("SupportBtn");
        Send();
        Arrive();
        Assert.Equal(2, Holders());
        Enter("WithdrawSupportBtn");
        WaitFor(() => Holders() == 1);
        Enter("ChangeDefenseTeamBtn");
        AcceptWarFever("MessageBox");
        Agree();
        Send();
        Advance(World.marchQueueList.Max(march => march.GetInt("eTime")) - Now, () =>
            InTransaction(tx => Wonder.Find(tx, 1, Great)!.Garrison) is [{ Owner: 1 }]);
        Enter("DissolveRallyBtn");
        WaitFor(() => Holders() == 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_open_garrison_page_closes_when_a_rival_takes_the_wonder_and_when_it_is_won(bool isWon)
    {
        EnterMap();
        InTransaction(tx =>
        {
            var (great, ally) = (Wonder.Find(tx, 1, Great)!, Allies(tx)[0]);
            great.TransferTo(ally.AllianceId, ally.Id);
            var march = tx.Marches.Send(ally, MarchType.Defend, great.Place, Army.Spare(ally, 100));
            march.Handler.Arrive(march, tx.Cells.At(great.Place));
        });
        TapWonder(Great);
        Tap(Panel, "GarrisonDetailBtn");
        WaitFor(() => Screens.IsUIActive(Garrison) && Rows(Garrison, "list") == 1);

        if (isWon)
        {
            Advance(3600, () => !Screens.IsUIActive(Garrison));
            return;
        }
        InTransaction(tx =>
        {
            var (great, rival) = (Wonder.Find(tx, 1, Great)!, tx.PlayerOf(Wonder.Find(tx, 1, "202")!.HolderLord));
            great.Garrison.ForEach(tx.Marches.SendHome);
            great.TransferTo(rival.AllianceId, rival.Id);
        });
        WaitFor(() => !Screens.IsUIActive(Garrison));
    }

    [Fact]
    public void A_leader_wins_the_throne_from_its_king()
    {
        EnterMap();
        InTransaction(tx =>
        {
            var rival = tx.PlayerOf(Wonder.Find(tx, 1, "202")!.HolderLord);
            Wonder.Find(tx, 1, Great)!.TransferTo(rival.AllianceId, rival.Id);
            Throne.Crown(rival);
        });
        WaitFor(() => GlobalManager.main_actor!.GetMainActorController().titleID == 0);
        CallRally(Great);
        Advance(Rally.GetInt("publisher.endTime") - Now, () => Rally.GetInt("publisher.isGo") == 1);
        Advance(Rally.GetInt("publisher.endTime") - Now, () => World.rallyList.Count == 0 && Holders() == 5);
        Screens.CloseUI(UIStrongestUnionWarInfo.Screen);
        Screens.CloseUI(UIStrongestUnion.Screen);
        Enter("Withdraw");
        WaitFor(() => Holders() == 4);

        Advance(3600, () => GlobalManager.main_actor!.GetMainActorController().titleID == 1);
        TapWonder(Great);
        Tap(Panel, "DetailBtn2");
        Tap("WonderDetailUI", "WonderTitle");
        WaitForWidget("KingdomTitleUI", "list/2/row/btn");
    }

    [Fact]
    public void A_leader_dissolves_his_rally()
    {
        EnterMap();
        var soldiers = CallRally("201");
        Tap(UIRallyShow.Screen, "btn");
        WaitFor(() => World.rallyList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen) && AtHome() == soldiers);
    }

    private static List<Movra.Server.Player> Allies(Transaction tx) => tx.Lords
        .Where("alliance = @0 AND kingdom = 1 AND id > 1 ORDER BY castle DESC LIMIT 2", tx.PlayerOf(1).AllianceId)
        .ConvertAll(lord => tx.PlayerOf(lord.Id));

    private int Holders() => InTransaction(tx => Wonder.Find(tx, 1, Great)!.Garrison.Count);

    private void Enter(string button)
    {
        TapWonder(Great);
        Tap(Panel, "GarrisonDetailBtn");
        Tap(Garrison, button);
    }
}
