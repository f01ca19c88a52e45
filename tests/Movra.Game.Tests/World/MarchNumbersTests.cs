using System.Globalization;
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;
using static Movra.Game.MARCH_TP;
using static Movra.Game.UISelectArmyToMarch;

namespace Movra.Game.Tests.World;

/// <summary>What the screens before a march foretell is what then happens, for each type of march.</summary>
public sealed class MarchNumbersTests() : MapTapTest(stage: "late")
{
    private const int Wait = 300;

    protected override bool HasNpcActivity => false;

    [Fact]
    public void Time_load_room_and_limit_come_true()
    {
        LocalizationMgr.instance.LoadDictionary("English");
        EnterMap();
        var ally = Lord("alliance = @0 AND id <> 1");
        var enemy = Lord("alliance NOT IN (0, @0)");
        var mass = InTransaction(tx => tx.Marches.Send(
            tx.PlayerOf(tx.Cells.At(ally).Owner), MarchType.Rally, Put(tx, CellKind.Lair, 20),
            Army.Spare(tx.PlayerOf(tx.Cells.At(ally).Owner), 100), new JsonObject { ["lastTime"] = 28800 }).MassId);

        Check(MARCH_TP_OCCUPY, MARCH_TP_OCCUPY, Put(CellKind.Empty));
        Check(MARCH_TP_COLLECT, MARCH_TP_COLLECT, Put(CellKind.Resource),
            open: (place, cb) => ShowCollection(place, 1_000_000_000, "R", cb, ""));
        Check(MARCH_TP_ATK_PLAYER, MARCH_TP_COLLECT,
            Put(CellKind.Resource, InTransaction(tx => tx.Cells.At(enemy).Owner)));
        Check(MARCH_TP_ATK_PLAYER, MARCH_TP_ATK_PLAYER, enemy);
        Check(MARCH_TP_GARRISON, MARCH_TP_GARRISON, ally, open: ShowGarrison);
        Check(MARCH_TP_MONSTER, MARCH_TP_MONSTER, Put(CellKind.Monster));
        Check(MARCH_TP_MASS_PUBLISH, MARCH_TP_MASS_PUBLISH, Put(CellKind.Lair));
        var embassy = InTransaction(tx => new Embassy(tx.PlayerOf(tx.Cells.At(ally).Owner)) is var host
            ? (int)(host.Limit - host.Reinforcements)
            : 0);
        Check(MARCH_TP_HELP, MARCH_TP_HELP, ally, embassy, (place, cb) => ShowSupport(place, embassy, cb));
        var (size, room) = InTransaction(tx => Movra.Server.Rally.Find(tx, mass)! is var rally
            ? ((int)Movra.Server.Rally.LimitOf(rally.Leader.Lord), (int)rally.Room)
            : default);
        Check(MARCH_TP_MASS_JOIN, MARCH_TP_MASS_JOIN, ally, room,
            (place, cb) => ShowGoRally(size, room, place, cb), mass);
        var site = Put(CellKind.Empty);
        var crew = InTransaction(tx =>
            (int)Site.Create(tx.PlayerOf(1).Alliance!, site, Territory.Fort).Row.Long("soldiers_limit"));
        Check(MARCH_TP_BUILD_PUBLISH, MARCH_TP_BUILD_PUBLISH, site, crew, (place, cb) =>
            ShowUnionBuild((int)MARCH_TP_BUILD_PUBLISH, crew, crew, place, cb, FlagState.FLAG_STATE_NULL));

        var farAlly = Lord("alliance = @0 AND id <> 1 ORDER BY x DESC");
        UITransportResources.Show(Details(farAlly), null);
        CheckTime(MarchType.Transport, farAlly, "TransportResourcesUI", "TransportTime");
        UIWorldScout.Show(Details(enemy));
        CheckTime(MarchType.Scout, enemy, "WorldScoutUI", "ScoutTime");
    }

    /// <param name="shown">The type that the screen is opened for.</param>
    private void Check(
        MARCH_TP shown, MARCH_TP sent, Place to, int? room = null, Action<JsonTree, UIEventCallback>? open = null,
        string mass = "")
    {
        var place = JsonTree.Create("k", to.Kingdom, "x", to.X, "y", to.Y);
        JsonTree? formation = null;
        (open ?? ((at, cb) => Show(shown, at, cb)))(place, chosen => formation = chosen);
        WaitFor(() => Screens.IsUIActive(Screen));
        if (room == null)
        {
            Tap(Screen, "SelectHero");
            Tap("SelectHeroToPlayUI", "SureBtn");
        }
        if (Figure("allSoldierCountLbl") == 0)
            Tap(Screen, "SelectSoldier");
        var (time, limit, chosen, load) =
            (Label("needTimeLbl"), Figure("soldierLimitLbl"), Figure("allSoldierCountLbl"), Figure("allWeightLbl"));
        Assert.Equal((sent, limit), (sent, chosen));
        // Only hunts have nothing that makes them faster.
        Assert.Equal((sent, sent == MARCH_TP_MONSTER), (sent, Label("bonusTimeLbl") == "Speed +0.00%"));
        if (room != null)
            Assert.Equal((sent, room), (sent, (int)load));
        Tap(Screen, "BattleBtn");
        WaitFor(() => formation != null);

        // One more than the limit is refused, the limit itself isn't.
        var order = new JsonObject { ["atkNum"] = 1, ["lastTime"] = Wait, ["massId"] = mass };
        var army = Army.Read(JsonNode.Parse(formation!.ToString()));
        Assert.ThrowsAny<RefusalException>(() =>
            InTransaction(tx => tx.Marches.Send(tx.PlayerOf(1), (MarchType)sent, to, OneMore(army), order)));
        InTransaction(tx =>
        {
            var lord = tx.PlayerOf(1);
            var march = tx.Marches.Send(lord, (MarchType)sent, to, army, order);
            if (room == null && shown != MARCH_TP_MASS_PUBLISH)
                Assert.InRange((double)load / march.Army.Capacity(lord), 0.999, 1.001);
            if (shown == MARCH_TP_MASS_PUBLISH)
                march.Handler.TimeUp(march);
            Assert.Equal((sent, time), (sent, $"{TimeSpan.FromSeconds(march.Data.Long("seconds"))}"));
            tx.Marches.Disband(march);
        });
        Host.Run(1);
    }

    /// <summary>For carts and scouts, whose screens tell no more.</summary>
    private void CheckTime(MarchType type, Place to, string screen, string label)
    {
        var order = JsonNode.Parse("""{"resources":[{"k":"R","v":100}]}""")!.AsObject();
        var seconds =
            InTransaction(tx => tx.Marches.Send(tx.PlayerOf(1), type, to, Army.None, order).Data.Long("seconds"));
        Assert.Equal((type, $"{TimeSpan.FromSeconds(seconds)}"),
            (type, WaitForWidget(screen, label).Need<Label>().Text));
        Screens.CloseUI(screen);
    }

    /// <summary>What the map's panel of a castle is told.</summary>
    private JsonTree Details(Place castle)
    {
        JsonTree? details = null;
        World.ReqGetMapGridDetail(castle.Kingdom, castle.X, castle.Y, World, MAP_TP.CITY, reply => details = reply.ps);
        WaitFor(() => details != null);
        return details!;
    }

    private static Army OneMore(Army army) =>
        army with { Soldiers =
            army.Soldiers.ConvertAll(kind => kind == army.Soldiers[0] ? (kind.Id, kind.Amount + 1) : kind) };

    private static string Label(string name) => Screens.GetUI(Screen)!.GetWidget<Label>(name).Text;

    private static long Figure(string name) =>
        long.Parse(Label(name).TrimStart('/'), NumberStyles.Number, CultureInfo.InvariantCulture);

    private Place Lord(string which) =>
        InTransaction(tx => tx.Lords.Where($"kingdom = 1 AND {which} LIMIT 1", tx.PlayerOf(1).AllianceId)[0].Place);

    private Place Put(CellKind kind, long owner = 0) => InTransaction(tx => Put(tx, kind, 15, owner));

    private static Place Put(Transaction tx, CellKind kind, int far, long owner = 0)
    {
        var home = tx.PlayerOf(1).Place;
        var place = tx.Cells.FreeNear(home with { X = home.X + far })!.Value;
        if (kind != CellKind.Empty)
            tx.Cells.Put(
                new Cell(place, kind, new JsonObject { ["type"] = 1, ["lv"] = 1, ["num"] = 1_000_000_000 }, owner));
        return place;
    }
}
