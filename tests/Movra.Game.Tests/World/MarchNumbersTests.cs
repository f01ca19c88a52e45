/*
 * Opens the army screen for each type of march, reads the time, the soldier limit and the load
 * that it shows, and compares them with a march that the server's own code creates for the same
 * army. The test prepares targets in the database through FindCastle and PutCell. CheckMarch takes
 * the army from the screen's callback, sends it in a transaction and disbands it again, so that
 * the next check finds the soldiers at home. Transports and scouts have screens without an army,
 * so CheckTime compares only their time.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;
using static Movra.Game.MARCH_TP;
using static Movra.Game.UISelectArmyToMarch;

namespace Movra.Game.Tests.World;

/// <summary>Checks that the numbers shown before a march match the real march, for each type of march.</summary>
public sealed class MarchNumbersTests() : MapTapTest(stage: "late")
{
    /// <summary>
    /// Passed as lastTime with each request.
    /// </summary>
    private const int RallyWaitSeconds = 300;

    /// <summary>
    /// Places and free capacities are read once and used much later, so nobody else may change them
    /// in between.
    /// </summary>
    protected override bool HasNpcActivity => false;

    [Fact]
    public void Shown_time_load_and_limits_match_the_march()
    {
        // The checks read texts such as "Speed +0.00%", so the language has to be fixed.
        LocalizationMgr.instance.LoadDictionary("English");
        EnterMap();
        var allyPosition = FindCastle("alliance = @0 AND id <> 1");
        var enemyPosition = FindCastle("alliance NOT IN (0, @0)");
        // An ally opens this rally so that the player can join it later. Its 28,800 seconds are 8
        // hours, so it is still waiting by then. The distance of 20 keeps its lair apart from the
        // cells that are placed at 15.
        var rallyId = InTransaction(tx => tx.Marches.Send(
            tx.GetPlayer(tx.Cells.At(allyPosition).OwnerId), MarchType.Rally, PutCell(tx, CellKind.Lair, 20),
            Army.FromSpareSoldiers(tx.GetPlayer(tx.Cells.At(allyPosition).OwnerId), 100),
            new JsonObject { ["lastTime"] = 28800 })
            .RallyId);

        CheckMarch(MARCH_TP_OCCUPY, MARCH_TP_OCCUPY, PutCell(CellKind.Empty));
        // The screen is told the same huge amount that PutCell gives the field, so the army's load
        // is the limit and not the field.
        CheckMarch(MARCH_TP_COLLECT, MARCH_TP_COLLECT, PutCell(CellKind.Resource),
            open: (place, cb) => ShowCollection(place, 1_000_000_000, "R", cb, ""));
        // The field belongs to an enemy, so the screen opens for an attack, but the march that is
        // sent is a gathering one.
        CheckMarch(MARCH_TP_ATK_PLAYER, MARCH_TP_COLLECT,
            PutCell(CellKind.Resource, InTransaction(tx => tx.Cells.At(enemyPosition).OwnerId)));
        CheckMarch(MARCH_TP_ATK_PLAYER, MARCH_TP_ATK_PLAYER, enemyPosition);
        CheckMarch(MARCH_TP_GARRISON, MARCH_TP_GARRISON, allyPosition, open: ShowGarrison);
        CheckMarch(MARCH_TP_MONSTER, MARCH_TP_MONSTER, PutCell(CellKind.Monster));
        CheckMarch(MARCH_TP_MASS_PUBLISH, MARCH_TP_MASS_PUBLISH, PutCell(CellKind.Lair));
        // The pattern "is var" matches any value and only names the embassy within the expression,
        // so the 0 is never used.
        var freeEmbassyCapacity =
            InTransaction(tx => new Embassy(tx.GetPlayer(tx.Cells.At(allyPosition).OwnerId)) is var allyEmbassy
            ? (int)(allyEmbassy.Limit - allyEmbassy.ReinforcementCount)
            : 0);
        CheckMarch(MARCH_TP_HELP, MARCH_TP_HELP, allyPosition, freeEmbassyCapacity, (place, cb) =>
            ShowSupport(place, freeEmbassyCapacity, cb));
        var (rallyLimit, freeRallyCapacity) = InTransaction(tx => Movra.Server.Rally.Find(tx, rallyId)! is var rally
            ? ((int)Movra.Server.Rally.GetMaxSoldiers(rally.Leader.Lord), (int)rally.FreeCapacity)
            : default);
        // The army marches to the leader's castle, not to the lair that the rally will attack.
        CheckMarch(MARCH_TP_MASS_JOIN, MARCH_TP_MASS_JOIN, allyPosition, freeRallyCapacity,
            (place, cb) => ShowGoRally(rallyLimit, freeRallyCapacity, place, cb), rallyId);
        var sitePosition = PutCell(CellKind.Empty);
        // Nobody works at the new site yet, so the whole limit is also the free capacity, and the
        // screen gets the same number twice.
        var workerLimit = InTransaction(tx =>
            (int)Site.Create(tx.GetPlayer(1).Alliance!, sitePosition, Territory.Fort).Row.Long("soldiers_limit"));
        CheckMarch(MARCH_TP_BUILD_PUBLISH, MARCH_TP_BUILD_PUBLISH, sitePosition, workerLimit, (place, cb) =>
            ShowUnionBuild((int)MARCH_TP_BUILD_PUBLISH, workerLimit, workerLimit, place, cb,
                FlagState.FLAG_STATE_NULL));

        // FindCastle appends its LIMIT after the condition, so an ORDER BY can be part of it. This
        // one picks the ally with the greatest x.
        var distantAllyPosition = FindCastle("alliance = @0 AND id <> 1 ORDER BY x DESC");
        UITransportResources.Show(RequestDetails(distantAllyPosition), null);
        CheckTime(MarchType.Transport, distantAllyPosition, "TransportResourcesUI", "TransportTime");
        UIWorldScout.Show(RequestDetails(enemyPosition));
        CheckTime(MarchType.Scout, enemyPosition, "WorldScoutUI", "ScoutTime");
    }

    /// <param name="openedFor">The march type that the screen is opened for. The march that is sent can have another
    /// type.</param>
    private void CheckMarch(
        MARCH_TP openedFor, MARCH_TP marchType, Place destination, int? targetCapacity = null,
        Action<JsonTree, UIEventCallback>? open = null, string rallyId = "")
    {
        var target = JsonTree.Create("k", destination.Kingdom, "x", destination.X, "y", destination.Y);
        // Stays null until the battle button is tapped. The screen only passes the chosen army to
        // the callback, and the test sends it itself.
        JsonTree? formation = null;
        (open ?? ((position, cb) => Show(openedFor, position, cb)))(target, selected => formation = selected);
        WaitFor(() => Screens.IsUIActive(Screen));
        // Without a capacity set by the target, the army's own limit counts, so heroes are chosen
        // too.
        if (targetCapacity == null)
        {
            Tap(Screen, "SelectHero");
            Tap("SelectHeroToPlayUI", "SureBtn");
        }
        // Taps only if the screen has opened without soldiers.
        if (ReadNumber("allSoldierCountLbl") == 0)
            Tap(Screen, "SelectSoldier");
        // All numbers are read before the battle button is tapped, since they belong to this
        // selection.
        var (time, limit, soldierCount, load) =
            (ReadLabel("needTimeLbl"), ReadNumber("soldierLimitLbl"), ReadNumber("allSoldierCountLbl"),
                ReadNumber("allWeightLbl"));
        // The selection has to fill the limit exactly. The march type is part of both tuples only
        // so that a failure names it.
        Assert.Equal((marchType, limit), (marchType, soldierCount));
        // Only hunts have no speed bonus.
        Assert.Equal((marchType, marchType == MARCH_TP_MONSTER),
            (marchType, ReadLabel("bonusTimeLbl") == "Speed +0.00%"));
        // On these screens the load label shows the free capacity of the target.
        if (targetCapacity != null)
            Assert.Equal((marchType, targetCapacity), (marchType, (int)load));
        Tap(Screen, "BattleBtn");
        WaitFor(() => formation != null);

        // Checks that the server refuses one soldier more than the limit, but accepts the limit itself.
        var request = new JsonObject { ["atkNum"] = 1, ["lastTime"] = RallyWaitSeconds, ["massId"] = rallyId };
        // Reads the army with the server's own parser, so the screen's format is checked as well.
        var army = Army.Read(JsonNode.Parse(formation!.ToString()));
        Assert.ThrowsAny<RefusalException>(() =>
            InTransaction(tx =>
                tx.Marches.Send(tx.GetPlayer(1), (MarchType)marchType, destination, AddSoldier(army), request)));
        InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            var march = tx.Marches.Send(lord, (MarchType)marchType, destination, army, request);
            // The shown load may differ by 0.1% because of rounding: a capacity of 10,000 allows
            // 9,990 to 10,010.
            if (targetCapacity == null && openedFor != MARCH_TP_MASS_PUBLISH)
                Assert.InRange((double)load / march.Army.Capacity(lord), 0.999, 1.001);
            // A new rally first waits for others to join. Ending the wait at once makes "seconds"
            // the travel time, which is what the screen shows.
            if (openedFor == MARCH_TP_MASS_PUBLISH)
                march.Handler.OnTimeUp(march);
            Assert.Equal((marchType, time), (marchType, $"{TimeSpan.FromSeconds(march.Data.Long("seconds"))}"));
            // Returns the soldiers, which the following checks need again.
            tx.Marches.Disband(march);
        });
        Host.Run(1);
    }

    /// <summary>Checks only the time, for transports and scouts, whose screens show no other numbers.</summary>
    private void CheckTime(MarchType type, Place destination, string screen, string label)
    {
        // Only a transport needs the resources, but scouts are sent with the same request.
        var request = JsonNode.Parse("""{"resources":[{"k":"R","v":100}]}""")!.AsObject();
        var seconds =
            InTransaction(tx =>
                tx.Marches.Send(tx.GetPlayer(1), type, destination, Army.None, request).Data.Long("seconds"));
        Assert.Equal((type, $"{TimeSpan.FromSeconds(seconds)}"),
            (type, WaitForWidget(screen, label).Need<Label>().Text));
        // Closes the screen, because no order is given that would do so.
        Screens.CloseUI(screen);
    }

    /// <summary>Requests the details of a castle, which the screens for transports and scouts need.</summary>
    private JsonTree RequestDetails(Place castle)
    {
        JsonTree? details = null;
        World.ReqGetMapGridDetail(castle.Kingdom, castle.X, castle.Y, World, MAP_TP.CITY, reply => details = reply.ps);
        // The reply arrives while the game runs on, so the result can't be returned before it is
        // there.
        WaitFor(() => details != null);
        return details!;
    }

    /// <summary>
    /// Builds a new list with one soldier more of the first kind, such as 500 to 501. The given
    /// army stays unchanged, because it is sent afterwards.
    /// </summary>
    private static Army AddSoldier(Army army) =>
        army with { Soldiers =
            army.Soldiers.ConvertAll(kind => kind == army.Soldiers[0] ? (kind.Id, kind.Amount + 1) : kind) };

    private static string ReadLabel(string name) => Screens.GetUI(Screen)!.GetWidget<Label>(name).Text;

    /// <summary>
    /// The limit is shown after a slash and with separators, so "/1,200" becomes 1200.
    /// </summary>
    private static long ReadNumber(string name) =>
        long.Parse(ReadLabel(name).TrimStart('/'), NumberStyles.Number, CultureInfo.InvariantCulture);

    /// <summary>
    /// Throws if no castle in kingdom 1 fits the condition.
    /// </summary>
    private Place FindCastle(string condition) =>
        InTransaction(tx =>
            tx.Lords.Where($"kingdom = 1 AND {condition} LIMIT 1", tx.GetPlayer(1).AllianceId)[0].Place);

    private Place PutCell(CellKind kind, long owner = 0) => InTransaction(tx => PutCell(tx, kind, 15, owner));

    private static Place PutCell(Transaction tx, CellKind kind, int distance, long owner = 0)
    {
        var home = tx.GetPlayer(1).Place;
        // Starts from the point that lies the distance to the right of the player's castle, and
        // takes the nearest free place if that one is occupied.
        var place = tx.Cells.NearestFreePlace(home with { X = home.X + distance })!.Value;
        // A free place is already empty, so nothing is written for that kind.
        if (kind != CellKind.Empty)
            tx.Cells.Put(
                new Cell(place, kind, new JsonObject { ["type"] = 1, ["lv"] = 1, ["num"] = 1_000_000_000 }, owner));
        return place;
    }
}
