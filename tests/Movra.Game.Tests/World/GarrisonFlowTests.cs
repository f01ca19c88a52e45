/*
 * Puts the server's world into a wanted state inside a transaction, then lets the player act by
 * tapping screens and waits until client and server agree on the result. Armies stand in his
 * castle or in the great wonder, whose holder is set with TransferTo before anyone marches there.
 * Time moves forward through Advance, up to an arrival or through the hour after which the wonder
 * is won. Garrison sizes are read from the server by CountGarrison, while list rows and open
 * screens are read from the client, so a test fails when either side lags behind.
 */
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>
/// Tests garrisons in castles and wonders, and the fight for the throne, by tapping the screens' buttons.
/// </summary>
public sealed class GarrisonFlowTests() : WarTest("WONDER_GREAT")
{
    private const string GarrisonScreen = UIWonderGarrison.Screen, GreatWonderId = "100";

    [Fact]
    public void Allied_troops_in_the_castle_are_listed_and_sent_home()
    {
        EnterMap();
        // Zip pairs the first ally with Garrison and the second with Reinforce. The garrisoning
        // army takes up to three heroes, the other none, and Max picks the later arrival so that
        // the wait covers both.
        var arrivalTime = InTransaction(tx =>
            Allies(tx).Zip([MarchType.Garrison, MarchType.Reinforce], (ally, type) => tx.Marches.Send(
                ally, type, tx.GetPlayer(1).Place,
                Army.FromSpareSoldiers(ally, 200) with { Heroes =
                    [.. ally.Heroes.Take(type == MarchType.Garrison ? 3 : 0).Select(hero => hero.Id)] }).End).Max());
        Advance((int)arrivalTime - Now, () => World.helpFormation.GetString("holdLord.uid") != "");

        World.ReqEmbassyHelp(World, reply => UIStationLegions.Show(reply.ps));
        // The three rows are the three heroes of the garrisoning army, so that ally must own at
        // least three.
        WaitFor(() => Screens.IsUIActive("StationLegionsUI") && CountRows("StationLegionsUI", "HeroList") == 3);
        Tap("StationLegionsUI", "btn_back");
        UISupportLegion.Show("24");
        Tap(UISupportLegion.Screen, "EmbassyRepatriate");
        PressOk();

        // The client's formation and the server's staying marches are checked together, because
        // the screen could empty while an army still stands in the castle.
        WaitFor(() =>
            World.helpFormation.IsEmpty && InTransaction(tx => tx.Marches.StayingAt(tx.GetPlayer(1).Place).Count) == 0);
    }

    [Fact]
    public void A_member_joins_leaves_leads_and_dissolves_the_garrison_of_a_wonder()
    {
        EnterMap();
        // Moves the player near the wonder, so that his army arrives in time: the garrison goes home after an hour.
        InTransaction(tx =>
            tx.GetPlayer(1).MoveTo(tx.Cells.NearestFreePlace(Wonder.Find(tx, 1, GreatWonderId)!.Place)!.Value));
        var arrivalTime = InTransaction(tx =>
        {
            var (wonder, ally) = (Wonder.Find(tx, 1, GreatWonderId)!, Allies(tx)[0]);
            // The wonder changes hands before the army is sent, so that the ally marches to defend
            // what his own alliance holds.
            wonder.TransferTo(ally.AllianceId, ally.Id);
            return tx.Marches.Send(ally, MarchType.Defend, wonder.Place, Army.FromSpareSoldiers(ally, 100)).End;
        });
        Advance((int)arrivalTime - Now, () => CountGarrison() == 1);

        TapGarrisonButton("SupportBtn");
        SendArmy(50);
        WaitForArrival();
        // Two armies are the ally's 100 soldiers and the player's 50.
        Assert.Equal(2, CountGarrison());
        // Reinforcements on their way are listed after the army, but don't keep it from leaving.
        InTransaction(static tx => tx.Marches.Send(tx.GetPlayer(1), MarchType.Reinforce,
            Wonder.Find(tx, 1, GreatWonderId)!.Place, Army.FromSpareSoldiers(tx.GetPlayer(1), 1000)));
        TapGarrisonButton("WithdrawSupportBtn");
        WaitFor(() => CountGarrison() == 1);

        // Joins again, because a member can also take the lead while his army is in the garrison.
        TapGarrisonButton("SupportBtn");
        SendArmy();
        WaitForArrival();
        TapGarrisonButton("ChangeDefenseTeamBtn");
        AcceptWarFever("MessageBox");
        PressOk();
        SendArmy();
        // The queue can also hold the reinforcements sent above, so the latest end time is used.
        // The list pattern matches exactly one army, owned by player 1, so it isn't met while the
        // ally's army is still in the garrison.
        Advance(World.marchQueueList.Max(march => march.GetInt("eTime")) - Now, () =>
            InTransaction(tx => Wonder.Find(tx, 1, GreatWonderId)!.Garrison) is [{ OwnerId: 1 }]);
        TapGarrisonButton("DissolveRallyBtn");
        WaitFor(() => CountGarrison() == 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_open_garrison_page_closes_when_a_rival_takes_the_wonder_and_when_its_holder_wins_it(
        bool hasHolderWon)
    {
        EnterMap();
        InTransaction(tx =>
        {
            var (wonder, ally) = (Wonder.Find(tx, 1, GreatWonderId)!, Allies(tx)[0]);
            wonder.TransferTo(ally.AllianceId, ally.Id);
            var march = tx.Marches.Send(ally, MarchType.Defend, wonder.Place, Army.FromSpareSoldiers(ally, 100));
            // Calling the arrival handler directly puts the army into the wonder within the same
            // transaction, without any travel time.
            march.Handler.OnArrived(march, tx.Cells.At(wonder.Place));
        });
        TapWonder(GreatWonderId);
        Tap(WonderPanel, "GarrisonDetailBtn");
        // The page has to be open and filled first, or the later wait for its closing would
        // succeed at once.
        WaitFor(() => Screens.IsUIActive(GarrisonScreen) && CountRows(GarrisonScreen, "list") == 1);

        if (hasHolderWon)
        {
            // 3600 seconds let the holder win the wonder. No rival is needed for that, so the test
            // ends here.
            Advance(3600, () => !Screens.IsUIActive(GarrisonScreen));
            return;
        }
        InTransaction(tx =>
        {
            var (wonder, rival) =
                (Wonder.Find(tx, 1, GreatWonderId)!, tx.GetPlayer(Wonder.Find(tx, 1, "202")!.LeaderId));
            // The garrison leaves before the handover, so that no army of the former holder
            // remains in the rival's wonder.
            wonder.Garrison.ForEach(tx.Marches.SendHome);
            wonder.TransferTo(rival.AllianceId, rival.Id);
        });
        WaitFor(() => !Screens.IsUIActive(GarrisonScreen));
    }

    [Fact]
    public void Armies_that_went_home_while_the_connection_was_lost_disappear_from_the_castle_and_the_garrison_page()
    {
        EnterMap();
        InTransaction(static tx =>
        {
            var (wonder, ally) = (Wonder.Find(tx, 1, GreatWonderId)!, Allies(tx)[0]);
            wonder.TransferTo(ally.AllianceId, ally.Id);
            // One ally sends both armies, one to the wonder and one to the castle, so that a
            // single query for his marches finds both later.
            foreach (var (type, place) in ((MarchType, Place)[])
                [(MarchType.Defend, wonder.Place), (MarchType.Reinforce, tx.GetPlayer(1).Place)])
            {
                var march = tx.Marches.Send(ally, type, place, Army.FromSpareSoldiers(ally, 100));
                march.Handler.OnArrived(march, tx.Cells.At(place));
            }
        });
        TapWonder(GreatWonderId);
        Tap(WonderPanel, "GarrisonDetailBtn");
        // Both armies must be visible before the server stops, otherwise their disappearance would
        // prove nothing.
        WaitFor(() => !World.helpFormation.IsEmpty && CountRows(GarrisonScreen, "list") == 1);

        StopServer();
        RestartServer();
        // The armies leave straight after the restart, before the test waits for the client again.
        InTransaction(static tx => tx.Marches.Of(Allies(tx)[0].Id).ForEach(tx.Marches.SendHome));
        WaitFor(() => World.helpFormation.IsEmpty);
        WaitFor(() => CountRows(GarrisonScreen, "list") == 0);
    }

    [Fact]
    public void A_leader_wins_the_throne_from_its_king()
    {
        EnterMap();
        InTransaction(tx =>
        {
            // The holder of wonder 202 serves as a ready rival who leads another alliance.
            var rival = tx.GetPlayer(Wonder.Find(tx, 1, "202")!.LeaderId);
            Wonder.Find(tx, 1, GreatWonderId)!.TransferTo(rival.AllianceId, rival.Id);
            Throne.Crown(rival);
        });
        // Title 0 shows that the player isn't king yet, which gives the later change to title 1
        // its meaning.
        WaitFor(() => GlobalManager.main_actor!.GetMainActorController().titleID == 0);
        StartRally(GreatWonderId);
        Advance(Rally.GetInt("publisher.endTime") - Now, () => Rally.GetInt("publisher.isGo") == 1);
        // The end time is read anew here, because after the departure it stands for the next stage
        // of the rally. Five armies then hold the wonder, and withdrawing one leaves four.
        Advance(Rally.GetInt("publisher.endTime") - Now, () => World.rallyList.Count == 0 && CountGarrison() == 5);
        Screens.CloseUI(UIStrongestUnionWarInfo.Screen);
        Screens.CloseUI(UIStrongestUnion.Screen);
        TapGarrisonButton("Withdraw");
        WaitFor(() => CountGarrison() == 4);

        Advance(3600, () => GlobalManager.main_actor!.GetMainActorController().titleID == 1);
        TapWonder(GreatWonderId);
        Tap(WonderPanel, "DetailBtn2");
        Tap("WonderDetailUI", "WonderTitle");
        WaitForWidget("KingdomTitleUI", "list/2/row/btn");
    }

    [Fact]
    public void A_leader_dissolves_his_rally()
    {
        EnterMap();
        // The count returned by StartRally is the yardstick: after the dissolution the same number
        // of soldiers must be at home.
        var soldiers = StartRally("201");
        Tap(UIRallyShow.Screen, "btn");
        WaitFor(() => World.rallyList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen)
            && CountSoldiersAtHome() == soldiers);
    }

    /// <summary>
    /// Returns at most two members of the player's alliance in kingdom 1, highest castle first,
    /// without the player himself. Callers that take the first one need at least one such member,
    /// while Zip would just send fewer armies.
    /// </summary>
    private static List<Movra.Server.Player> Allies(Transaction tx) => tx.Lords
        .Where("alliance = @0 AND kingdom = 1 AND id > 1 ORDER BY castle DESC LIMIT 2", tx.GetPlayer(1).AllianceId)
        .ConvertAll(lord => tx.GetPlayer(lord.Id));

    private int CountGarrison() => InTransaction(tx => Wonder.Find(tx, 1, GreatWonderId)!.Garrison.Count);

    /// <summary>
    /// Starts from the map each time, so no other screen may be in the way when it is called.
    /// </summary>
    private void TapGarrisonButton(string button)
    {
        TapWonder(GreatWonderId);
        Tap(WonderPanel, "GarrisonDetailBtn");
        Tap(GarrisonScreen, button);
    }
}
