/*
 * Works on alliance buildings through the client's screens and checks the outcome mainly in the
 * server's data. Each test first finds or creates a building and stores its cell in _position, on
 * which State, TapSite and Attack depend. Where another lord's army is needed, Attack sends it and
 * returns its arrival time, and the test passes the seconds left until then to Advance. After that
 * the test taps its way through the building's panel, the fort, garrison or construction screen,
 * and the army screen.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Tests repairing, defending and conquering alliance buildings by tapping the screens' buttons.</summary>
public sealed class SiteFlowTests : WarTest
{
    private const string SitePanel = UIUnionBuildingOperation.Screen, FortScreen = "UnionFortressDetailUI",
        ConstructionScreen = UIUnionBuildingBuild.Screen;
    private const string GarrisonScreen = UIUnionBuildGarrison.Screen;

    /// <summary>
    /// The cell of the building under test. xUnit creates a new instance for each test, so the
    /// value doesn't carry over from one to the next.
    /// </summary>
    private Place _position;

    /// <summary>
    /// Reads the server anew on each access, so it can be polled in a wait; null means that no
    /// building stands on the cell.
    /// </summary>
    private SiteState? State => InTransaction(tx => Site.At(tx, _position)?.State);

    [Fact]
    public void An_officer_repairs_a_fort_with_items_and_troops_and_demolishes_it()
    {
        EnterMap();
        InTransaction(tx =>
        {
            // Lowers the fort to 30000 points, so that there is damage to repair.
            var fort = FindOwnSite(tx, CellKind.Fort);
            (_position, fort.Hp) = (fort.Place, 30000);
            fort.Update();
            tx.GetPlayer(1).Alliance!.AddStock(Movra.Server.Alliance.ScoreResource, 5000);
        });
        TapSite("btnInfo");
        Tap(FortScreen, "AddBtn");
        Tap("UnionResourceItemUI", "xlist/0/buy");
        WaitForWidget("WallBuyItemsUI", "use");
        Screens.GetUI("WallBuyItemsUI")!.GetWidget<XNumSelectProcessBar>("NumSelectBar").SetNum(2);
        Tap("WallBuyItemsUI", "use");
        WaitFor(() => !Screens.IsUIActive("WallBuyItemsUI"));
        // Two items were used at 1000 points each: 30000 + 2000 = 32000.
        Assert.Equal(32000, InTransaction(tx => Site.At(tx, _position)!.Hp));
        Tap("UnionResourceItemUI", "Close");

        Tap(FortScreen, "ReinforceBtn");
        Tap(ConstructionScreen, "btn_publish_mass");
        SendArmy();
        WaitForArrival();
        // The condition holds from the start, so this merely lets two minutes of construction
        // pass.
        Advance(120, () => true);
        TapSite("btnHelp");
        WaitFor(() => CountRows(ConstructionScreen, "list") > 1);
        // The baseline for the withdrawal, which must remove exactly the player's row: 3 rows
        // would become 2.
        var members = CountRows(ConstructionScreen, "list");
        Tap(ConstructionScreen, "Withdraw");
        WaitFor(() => CountRows(ConstructionScreen, "list") == members - 1);
        Tap(ConstructionScreen, "btnFunc");
        WaitFor(() => InTransaction(tx => Site.At(tx, _position)!.Armies.Count) == 0);

        TapSite("btnInfo");
        Tap(FortScreen, "DestoryBtn");
        PressOk();
        WaitFor(() => State == SiteState.Demolished && !Screens.IsUIActive(FortScreen));
    }

    [Fact]
    public void A_member_joins_reinforces_leads_and_dissolves_the_garrison_of_a_taken_flag()
    {
        EnterMap();
        var arrivalTime = InTransaction(tx =>
        {
            _position = tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value;
            Site.Create(Movra.Server.Alliance.Create(tx, 1, "Strangers", "STR", 0), _position, "UB9", isFinished: true);
            // The attacker is a fellow member, as "id > 1" leaves out the player himself, so the
            // flag falls to the player's own alliance.
            return Attack(tx,
                tx.Lords.Where("alliance = @0 AND id > 1 LIMIT 1", tx.GetPlayer(1).AllianceId)[0].Id);
        });
        // Attack returns a point in time, not a duration: an arrival at 1060 with Now at 1000
        // means 60 seconds to pass. The flag burns once it is taken.
        Advance(arrivalTime - Now, () => State == SiteState.Burning);

        TapSite("btnGarrisonInfo");
        Tap(GarrisonScreen, "SupportBtn");
        SendArmy(10);
        WaitForArrival();
        TapSite("btnGarrisonInfo");
        // One row for the member who took the flag and one for the player.
        WaitFor(() => CountRows(GarrisonScreen, "list") == 2);
        Tap(GarrisonScreen, "SupplyBtn");
        SendArmy(10);
        WaitForArrival();
        // The supplies have merged into the army that was already there; a second march in the
        // list would mean that they stayed separate.
        Assert.Single(World.marchQueueList);
        Tap(GarrisonScreen, "ChangeDefenseTeamBtn");
        PressOk();
        SendArmy();
        // Several marches may be under way, so the latest arrival counts, with one second to
        // spare. The pattern accepts a garrison of exactly one march, which must be the player's
        // own defence.
        Advance(World.marchQueueList.Max(march => march.GetInt("eTime")) - Now + 1, () =>
            InTransaction(tx => Site.At(tx, _position)!.Garrison) is [{ OwnerId: 1, Type: MarchType.Defend }]);
        TapSite("btnGarrisonInfo");
        Tap(GarrisonScreen, "DissolveRallyBtn");
        WaitFor(() => InTransaction(tx => Site.At(tx, _position)!.Garrison.Count) == 0);
    }

    [Fact]
    public void The_leader_of_a_construction_can_add_heroes_up_to_the_limit()
    {
        EnterMap();
        var limit = InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            _position = Site.Create(lord.Alliance!, tx.Cells.NearestFreePlace(lord.Place)!.Value, Territory.Fort).Place;
            // Brings at most two heroes, which leaves room below the limit for the ones added
            // later, and arrives at once through the handler.
            var march = tx.Marches.Send(
                lord, MarchType.Build, _position,
                new Army([(lord.SoldiersAtHome[0].Id, 300)], [.. lord.Heroes.Select(static hero => hero.Id).Take(2)]));
            march.Handler.OnArrived(march, tx.Cells.At(_position));
            return lord.HeroLimit;
        });
        WaitFor(() => World.marchQueueList.Count == 1);
        TapSite("btnBuilding");
        Tap(ConstructionScreen, "btnSupplyTroops");
        Tap(ArmyScreen, "SelectHero");
        // Taps every hero on offer, so that the limit and not the selection decides how many go.
        // The rows are copied first, because a tap may change the list during the loop.
        foreach (var hero in WaitForWidget("SelectHeroToPlayUI", "list").Need<XList>().ToList())
            PointerEvents.Current.ClickOn(hero.Object.Need("touch"));
        Tap("SelectHeroToPlayUI", "SureBtn");
        SendArmy();
        WaitForArrival();
        // The count includes the heroes who came with the first army: with a limit of 5 and two
        // already there, three may join.
        Assert.Equal(limit,
            InTransaction(tx =>
                Site.At(tx, _position)!.Garrison.Single(march => march.OwnerId == 1).Army.Heroes.Count));
    }

    [Fact]
    public void The_alliance_recaptures_its_flag()
    {
        EnterMap();
        var arrivalTime = InTransaction(tx =>
        {
            _position = FindOwnSite(tx, CellKind.Flag).Place;
            return Attack(tx,
                tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", tx.GetPlayer(1).AllianceId)[0].Id);
        });
        // Opens the page before the attack arrives, so that the test can see it close.
        TapSite("btnHelp");
        WaitFor(() => Screens.IsUIActive(ConstructionScreen));
        // The construction page closes, because the alliance can't work on the flag until it has recaptured it.
        Advance(arrivalTime - Now, () => State == SiteState.Burning && !Screens.IsUIActive(ConstructionScreen));

        TapSite("btnInfo");
        Tap(FortScreen, "AtkBtn");
        SendArmy();

        // The flag is recaptured when its holder is its builder again; the pattern names the site
        // so that both ids come from the same read.
        Advance(World.marchQueueList[0].GetInt("eTime") - Now,
            () => InTransaction(tx => Site.At(tx, _position)!) is var site && site.HolderId == site.BuilderId);
    }

    [Fact]
    public void An_open_panel_shows_that_the_fire_goes_out_when_the_enemies_leave()
    {
        EnterMap();
        var arrivalTime = InTransaction(tx =>
        {
            _position = FindOwnSite(tx, CellKind.Flag).Place;
            return Attack(tx,
                tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", tx.GetPlayer(1).AllianceId)[0].Id);
        });
        Advance(arrivalTime - Now, () => State == SiteState.Burning);
        TapCell(_position.X, _position.Y, SitePanel);
        WaitFor(() => ReadLabel("fire_end") == Localization.Get("site_burns_down"));

        // Sends the occupying army away, which turns the fire from burning down to going out.
        InTransaction(tx => Site.At(tx, _position)!.Dismiss());
        WaitFor(() => ReadLabel("fire_end") == Localization.Get("site_goes_out"));
        // The fire now needs ten minutes to go out. The pattern allows 10:00 and 09:50 to 09:59,
        // because a few seconds may pass before the label is read.
        Assert.Matches("^(10:00|09:5.)$", ReadLabel("fire_count_down"));
        Advance(600, () => State != SiteState.Burning);
        WaitFor(() => !ReadLabel("label_state").Contains(Localization.Get("site_burning")));

        string ReadLabel(string label) => Screens.GetUI(SitePanel)!.Need(label).Need<Label>().Text;
    }

    [Fact]
    public void Members_gather_resources_at_the_alliance_centre()
    {
        EnterMap();
        CreateCentre(isFinished: true);
        TapCell(_position.X, _position.Y, "WorldResourcesMineUI");
        Tap("WorldResourcesMineUI", "CollectBtn");
        SendArmy();
        Advance(World.marchQueueList[0].GetInt("eTime") - Now, () => State == SiteState.BeingGathered);
        TapCell(_position.X, _position.Y, "WorldResourcesMineUI");
        Tap("WorldResourcesMineUI", "ReturnBtn");
        WaitFor(() => State == SiteState.Available);
    }

    [Fact]
    public void Members_can_open_the_construction_of_a_centre()
    {
        EnterMap();
        CreateCentre(isFinished: false);
        // The tap is the check: the panel must open on the unfinished centre and offer this
        // button.
        TapSite("btnBuilding");
    }

    private void CreateCentre(bool isFinished) => InTransaction(tx =>
    {
        var (fort, row) = (FindOwnSite(tx, CellKind.Fort).Place, tx.Tables["union_build"]["UB3"]!);
        // Searches the cells around the alliance's fort, up to a distance of 6, for the first
        // where the territory's rules give no reason to refuse a centre. First throws if there is
        // none.
        _position = Terrain.Around(fort.X, fort.Y, 6).Select(at => new Place(1, at.X, at.Y))
            .First(place => new Territory(tx.GetPlayer(1).Alliance!, 1).RefusalFor(place, row) == null);
        Site.Create(tx.GetPlayer(1).Alliance!, _position, "UB3", isFinished);
    });

    /// <summary>
    /// Needs a player with an alliance that owns such a building; First throws otherwise.
    /// </summary>
    private static Site FindOwnSite(Transaction tx, CellKind kind) =>
        Territory.SitesOf(tx.GetPlayer(1).Alliance!).First(site => site.Kind == kind);

    /// <summary>
    /// Sends 100 spare soldiers of the lord to _position, which must be set by then, and returns
    /// the time of arrival on the server's clock.
    /// </summary>
    private int Attack(Transaction tx, long lordId) =>
        (int)tx.Marches.Send(tx.GetPlayer(lordId), MarchType.Attack, _position,
            Army.FromSpareSoldiers(tx.GetPlayer(lordId), 100)).End;

    private void TapSite(string button)
    {
        TapCell(_position.X, _position.Y, SitePanel);
        Tap(SitePanel, button);
    }
}
