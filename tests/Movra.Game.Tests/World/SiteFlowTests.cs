using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>The alliance's buildings in war and under repair, by taps.</summary>
public sealed class SiteFlowTests : WarTest
{
    private const string SitePanel = UIUnionBuildingOperation.Screen, Detail = "UnionFortressDetailUI",
        Work = UIUnionBuildingBuild.Screen;
    private const string Garrison = UIUnionBuildGarrison.Screen;

    private Place _place;

    private SiteState? State => InTransaction(tx => Site.At(tx, _place)?.State);

    [Fact]
    public void An_officer_mends_a_fort_with_goods_and_troops_and_pulls_it_down()
    {
        EnterMap();
        InTransaction(tx =>
        {
            var fort = Own(tx, CellKind.Fort);
            (_place, fort.Hp) = (fort.Place, 30000);
            fort.Update();
            tx.PlayerOf(1).Alliance!.AddStock(Movra.Server.Alliance.Score, 5000);
        });
        TapSite("btnInfo");
        Tap(Detail, "AddBtn");
        Tap("UnionResourceItemUI", "xlist/0/buy");
        WaitForWidget("WallBuyItemsUI", "use");
        Screens.GetUI("WallBuyItemsUI")!.GetWidget<XNumSelectProcessBar>("NumSelectBar").SetNum(2);
        Tap("WallBuyItemsUI", "use");
        WaitFor(() => !Screens.IsUIActive("WallBuyItemsUI"));
        Assert.Equal(32000, InTransaction(tx => Site.At(tx, _place)!.Hp));
        Tap("UnionResourceItemUI", "Close");

        Tap(Detail, "ReinforceBtn");
        Tap(Work, "btn_publish_mass");
        Send();
        Arrive();
        Advance(120, () => true);
        TapSite("btnHelp");
        WaitFor(() => Rows(Work, "list") > 1);
        var members = Rows(Work, "list");
        Tap(Work, "Withdraw");
        WaitFor(() => Rows(Work, "list") == members - 1);
        Tap(Work, "btnFunc");
        WaitFor(() => InTransaction(tx => Site.At(tx, _place)!.Members.Count) == 0);

        TapSite("btnInfo");
        Tap(Detail, "DestoryBtn");
        Agree();
        WaitFor(() => State == SiteState.Demolished && !Screens.IsUIActive(Detail));
    }

    [Fact]
    public void A_member_joins_the_garrison_of_a_taken_flag_supplies_it_takes_its_lead_and_gives_it_up()
    {
        EnterMap();
        var end = InTransaction(tx =>
        {
            _place = tx.Cells.FreeNear(tx.PlayerOf(1).Place)!.Value;
            Site.Create(Movra.Server.Alliance.Create(tx, 1, "Strangers", "STR", 0), _place, "UB9", isFinished: true);
            return Attack(tx,
                tx.Lords.Where("alliance = @0 AND id > 1 LIMIT 1", tx.PlayerOf(1).AllianceId)[0].Id);
        });
        Advance(end - Now, () => State == SiteState.Burning);

        TapSite("btnGarrisonInfo");
        Tap(Garrison, "SupportBtn");
        Send(10);
        Arrive();
        TapSite("btnGarrisonInfo");
        WaitFor(() => Rows(Garrison, "list") == 2);
        Tap(Garrison, "SupplyBtn");
        Send(10);
        Arrive();
        Assert.Single(World.marchQueueList);
        Tap(Garrison, "ChangeDefenseTeamBtn");
        Agree();
        Send();
        Advance(World.marchQueueList.Max(march => march.GetInt("eTime")) - Now + 1, () =>
            InTransaction(tx => Site.At(tx, _place)!.Garrison) is [{ Owner: 1, Type: MarchType.Defend }]);
        TapSite("btnGarrisonInfo");
        Tap(Garrison, "DissolveRallyBtn");
        WaitFor(() => InTransaction(tx => Site.At(tx, _place)!.Garrison.Count) == 0);
    }

    [Fact]
    public void Who_leads_the_work_fills_his_army_up_with_all_that_the_screen_allows()
    {
        EnterMap();
        var limit = InTransaction(tx =>
        {
            var lord = tx.PlayerOf(1);
            _place = Site.Create(lord.Alliance!, tx.Cells.FreeNear(lord.Place)!.Value, Territory.Fort).Place;
            var first = tx.Marches.Send(
                lord, MarchType.Build, _place,
                new Army([(lord.SoldiersAtHome[0].Id, 300)], [.. lord.Heroes.Select(static hero => hero.Id).Take(2)]));
            first.Handler.Arrive(first, tx.Cells.At(_place));
            return lord.HeroLimit;
        });
        WaitFor(() => World.marchQueueList.Count == 1);
        TapSite("btnBuilding");
        Tap(Work, "btnSupplyTroops");
        Tap(SetUp, "SelectHero");
        foreach (var hero in WaitForWidget("SelectHeroToPlayUI", "list").Need<XList>().ToList())
            PointerEvents.Current.ClickOn(hero.Object.Need("touch"));
        Tap("SelectHeroToPlayUI", "SureBtn");
        Send();
        Arrive();
        Assert.Equal(limit,
            InTransaction(tx => Site.At(tx, _place)!.Garrison.Single(march => march.Owner == 1).Army.Heroes.Count));
    }

    [Fact]
    public void A_flag_that_strangers_hold_is_won_back()
    {
        EnterMap();
        var end = InTransaction(tx =>
        {
            _place = Own(tx, CellKind.Flag).Place;
            return Attack(tx,
                tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", tx.PlayerOf(1).AllianceId)[0].Id);
        });
        TapSite("btnHelp");
        WaitFor(() => Screens.IsUIActive(Work));
        // Its own alliance has no work at it until it is won back.
        Advance(end - Now, () => State == SiteState.Burning && !Screens.IsUIActive(Work));

        TapSite("btnInfo");
        Tap(Detail, "AtkBtn");
        Send();

        Advance(World.marchQueueList[0].GetInt("eTime") - Now,
            () => InTransaction(tx => Site.At(tx, _place)!) is var site && site.Holder == site.Builder);
    }

    [Fact]
    public void An_open_panel_tells_that_a_fire_goes_out_when_its_enemies_leave()
    {
        EnterMap();
        var end = InTransaction(tx =>
        {
            _place = Own(tx, CellKind.Flag).Place;
            return Attack(tx,
                tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", tx.PlayerOf(1).AllianceId)[0].Id);
        });
        Advance(end - Now, () => State == SiteState.Burning);
        TapCell(_place.X, _place.Y, SitePanel);
        WaitFor(() => Line("fire_end") == Localization.Get("site_burns_down"));

        InTransaction(tx => Site.At(tx, _place)!.Dismiss());
        WaitFor(() => Line("fire_end") == Localization.Get("site_goes_out"));
        Assert.Matches("^(10:00|09:5.)$", Line("fire_count_down"));
        Advance(600, () => State != SiteState.Burning);
        WaitFor(() => !Line("label_state").Contains(Localization.Get("site_burning")));

        string Line(string label) => Screens.GetUI(SitePanel)!.Need(label).Need<Label>().Text;
    }

    [Fact]
    public void Members_gather_at_their_centre()
    {
        EnterMap();
        FoundCentre(isFinished: true);
        TapCell(_place.X, _place.Y, "WorldResourcesMineUI");
        Tap("WorldResourcesMineUI", "CollectBtn");
        Send();
        Advance(World.marchQueueList[0].GetInt("eTime") - Now, () => State == SiteState.Gathered);
        TapCell(_place.X, _place.Y, "WorldResourcesMineUI");
        Tap("WorldResourcesMineUI", "ReturnBtn");
        WaitFor(() => State == SiteState.Yielding);
    }

    [Fact]
    public void Members_find_the_work_at_a_centre_that_is_rising()
    {
        EnterMap();
        FoundCentre(isFinished: false);
        TapSite("btnBuilding");
    }

    private void FoundCentre(bool isFinished) => InTransaction(tx =>
    {
        var (fort, row) = (Own(tx, CellKind.Fort).Place, tx.Tables["union_build"]["UB3"]!);
        _place = Terrain.Around(fort.X, fort.Y, 6).Select(at => new Place(1, at.X, at.Y))
            .First(place => new Territory(tx.PlayerOf(1).Alliance!, 1).RefusalFor(place, row) == null);
        Site.Create(tx.PlayerOf(1).Alliance!, _place, "UB3", isFinished);
    });

    private static Site Own(Transaction tx, CellKind kind) =>
        Territory.SitesOf(tx.PlayerOf(1).Alliance!).First(site => site.Kind == kind);

    private int Attack(Transaction tx, long lord) =>
        (int)tx.Marches.Send(tx.PlayerOf(lord), MarchType.Attack, _place, Army.Spare(tx.PlayerOf(lord), 100)).End;

    private void TapSite(string button)
    {
        TapCell(_place.X, _place.Y, SitePanel);
        Tap(SitePanel, button);
    }
}
