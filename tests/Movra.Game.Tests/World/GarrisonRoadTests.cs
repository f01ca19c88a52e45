/*
 * Arranges armies, holders and a king directly in the server's world with InTurn, then plays the
 * member's or leader's part through taps on the client. Pass moves the time on to an arrival, a
 * rally's deadline or the end of the hour that decides a wonder. Holders counts the armies in the
 * great wonder on the server, and Enter leads from the map to a button on its garrison page. The
 * waits compare both sides, so a change has to reach the server and the screens.
 */
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Troops in castles and wonders, and the throne, by taps.</summary>
public sealed class GarrisonRoadTests() : WarTest("WONDER_GREAT")
{
    private const string Garrison = UIWonderGarrison.Screen, Great = "100";

    [Fact]
    public void Allies_troops_in_the_castle_are_seen_and_sent_home()
    {
        EnterMap();
        // The first ally sends a garrison with up to three heroes, the second a reinforcement
        // without any. The later of the two arrival times is kept, so that both armies are there
        // when the wait is over.
        var end = InTurn(turn =>
            Allies(turn).Zip([MarchType.Garrison, MarchType.Reinforce], (ally, type) => turn.Marches.Send(
                ally, type, turn.PlayerOf(1).Place,
                Army.Spare(ally, 200) with { Heroes =
                    [.. ally.Heroes.Take(type == MarchType.Garrison ? 3 : 0).Select(hero => hero.Id)] }).End).Max());
        Pass((int)end - Now, () => World.helpFormation.GetString("holdLord.uid") != "");

        World.ReqEmbassyHelp(World, answer => UIStationLegions.Show(answer.ps));
        // Heroes are counted here, not armies: three come from the garrison and none from the
        // reinforcement.
        WaitFor(() => Screens.IsUIActive("StationLegionsUI") && Rows("StationLegionsUI", "HeroList") == 3);
        Tap("StationLegionsUI", "btn_back");
        UISupportLegion.Show("24");
        Tap(UISupportLegion.Screen, "EmbassyRepatriate");
        Agree();

        WaitFor(() =>
            World.helpFormation.IsEmpty && InTurn(turn => turn.Marches.StayingAt(turn.PlayerOf(1).Place).Count) == 0);
    }

    [Fact]
    public void A_member_joins_the_garrison_of_a_wonder_leaves_it_takes_its_lead_and_gives_it_up()
    {
        EnterMap();
        // Its garrison goes home when it has been held for an hour.
        InTurn(turn => turn.PlayerOf(1).MoveTo(turn.Cells.FreeNear(Wonder.Find(turn, 1, Great)!.Place)!.Value));
        var end = InTurn(turn =>
        {
            var (great, ally) = (Wonder.Find(turn, 1, Great)!, Allies(turn)[0]);
            // The ally's alliance must hold the wonder before his army sets out to defend it.
            great.Hand(ally.AllianceId, ally.Id);
            return turn.Marches.Send(ally, MarchType.Defend, great.Place, Army.Spare(ally, 100)).End;
        });
        Pass((int)end - Now, () => Holders() == 1);

        Enter("SupportBtn");
        Send();
        Arrive();
        // The ally's army and the player's make two, so leaving has to bring the count back to
        // one.
        Assert.Equal(2, Holders());
        Enter("WithdrawSupportBtn");
        WaitFor(() => Holders() == 1);
        // The player has no army in the garrison at this point, so he takes the lead from outside
        // and has to send a new one.
        Enter("ChangeDefenseTeamBtn");
        AcceptWarFever("MessageBox");
        Agree();
        Send();
        // Exactly one army owned by player 1 satisfies the pattern, so the ally's army must have
        // left the garrison as well.
        Pass(World.marchQueueList.Max(march => march.GetInt("eTime")) - Now, () =>
            InTurn(turn => Wonder.Find(turn, 1, Great)!.Garrison) is [{ Owner: 1 }]);
        Enter("DissolveRallyBtn");
        WaitFor(() => Holders() == 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_open_garrison_page_closes_when_a_rival_takes_the_wonder_and_when_it_is_won(bool isWon)
    {
        EnterMap();
        InTurn(turn =>
        {
            var (great, ally) = (Wonder.Find(turn, 1, Great)!, Allies(turn)[0]);
            great.Hand(ally.AllianceId, ally.Id);
            var march = turn.Marches.Send(ally, MarchType.Defend, great.Place, Army.Spare(ally, 100));
            // Lets the army arrive at once, so that none of the wonder's hour is spent on the way.
            march.Kind.Arrive(march, turn.Cells.At(great.Place));
        });
        TapWonder(Great);
        Tap(Panel, "GarrisonDetailBtn");
        // Waits for the filled page, because a page that hasn't opened yet would also count as
        // closed below.
        WaitFor(() => Screens.IsUIActive(Garrison) && Rows(Garrison, "list") == 1);

        if (isWon)
        {
            // After the full hour the wonder is won by its holder, which has to close the page
            // without any tap.
            Pass(3600, () => !Screens.IsUIActive(Garrison));
            return;
        }
        InTurn(turn =>
        {
            var (great, rival) = (Wonder.Find(turn, 1, Great)!, turn.PlayerOf(Wonder.Find(turn, 1, "202")!.HolderLord));
            // Sends the ally's army away while his alliance still holds the wonder, so that the
            // rival takes over an empty one.
            great.Garrison.ForEach(turn.Marches.SendHome);
            great.Hand(rival.AllianceId, rival.Id);
        });
        WaitFor(() => !Screens.IsUIActive(Garrison));
    }

    [Fact]
    public void A_leader_wins_the_throne_from_its_king()
    {
        EnterMap();
        InTurn(turn =>
        {
            var rival = turn.PlayerOf(Wonder.Find(turn, 1, "202")!.HolderLord);
            Wonder.Find(turn, 1, Great)!.Hand(rival.AllianceId, rival.Id);
            // The rival gets both the wonder and the crown, so that there is a king to overthrow.
            Throne.Crown(rival);
        });
        WaitFor(() => GlobalManager.main_actor!.GetMainActorController().titleID == 0);
        CallRally(Great);
        Pass(Rally.GetInt("publisher.endTime") - Now, () => Rally.GetInt("publisher.isGo") == 1);
        // The deadline is read again after the departure, since the first one only covered the
        // time until isGo became 1.
        Pass(Rally.GetInt("publisher.endTime") - Now, () => World.rallyList.Count == 0 && Holders() == 5);
        Screens.CloseUI(UIStrongestUnionWarInfo.Screen);
        Screens.CloseUI(UIStrongestUnion.Screen);
        Enter("Withdraw");
        // Five armies came with the rally, so one withdrawal leaves four to hold the wonder for
        // the hour.
        WaitFor(() => Holders() == 4);

        Pass(3600, () => GlobalManager.main_actor!.GetMainActorController().titleID == 1);
        TapWonder(Great);
        Tap(Panel, "DetailBtn2");
        Tap("WonderDetailUI", "WonderTitle");
        Shown("KingdomTitleUI", "list/2/row/btn");
    }

    [Fact]
    public void A_leader_dissolves_his_rally()
    {
        EnterMap();
        var soldiers = CallRally("201");
        Tap(UIRallyShow.Screen, "btn");
        // Checks the soldiers as well as the screens: as many as CallRally returned must be back
        // at home.
        WaitFor(() => World.rallyList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen) && AtHome() == soldiers);
    }

    /// <summary>
    /// Picks up to two fellow members from kingdom 1, ordered by castle from high to low. Id 1 is
    /// the player and is left out by the query.
    /// </summary>
    private static List<Movra.Server.Player> Allies(Turn turn) => turn.Lords
        .Where("alliance = @0 AND kingdom = 1 AND id > 1 ORDER BY castle DESC LIMIT 2", turn.PlayerOf(1).AllianceId)
        .ConvertAll(lord => turn.PlayerOf(lord.Id));

    private int Holders() => InTurn(turn => Wonder.Find(turn, 1, Great)!.Garrison.Count);

    private void Enter(string button)
    {
        TapWonder(Great);
        Tap(Panel, "GarrisonDetailBtn");
        Tap(Garrison, button);
    }
}
