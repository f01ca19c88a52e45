using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// A kingdom that the calendar opens to the castles of all others. Only what a lord does while he is there counts.
/// </summary>
internal sealed class AncientRealm : Feature
{
    public const string Event = "ANCIENT";

    private const int CastleNeeded = 20, CastleTold = 10;
    private const long Announced = 2 * Calendar.Day;

    public static int KingdomOf(GameTables tables) =>
        int.Parse(tables["kingdoms"].First(static row => row.Value.Int("ancient") == 1).Key);

    public static bool Holds(Player lord) => lord.IsAbroad && lord.Place.Kingdom == KingdomOf(lord.Tables);

    /// <summary>The run that is under way or about to begin.</summary>
    public static Period? Known(Turn turn) =>
        turn.Calendar.Running(Event)
        ?? (turn.Calendar.Next(Event) is { } next && next.Start - turn.Now <= Announced ? next : null);

    /// <summary>How far the realm is rebuilt, and when the next stage begins unless players hasten it.</summary>
    public static (int Number, long Next) StageOf(Turn turn) =>
        turn.Calendar.Running(Event) is { } run ? new Rebuilding(turn, run).Current : default;

    /// <summary>The run, for what only lords in the realm may do.</summary>
    public static Period Inside(Player lord) =>
        Holds(lord) ? lord.InEvent(Event) : throw new Refusal("msg_ancient_outside");

    public static void Enter(Player lord, int kingdom)
    {
        var (turn, run) = (lord.Turn, lord.InEvent(Event));
        if (kingdom != KingdomOf(lord.Tables) || lord.IsAbroad)
            throw Refusal.Impossible();
        if (lord.FinishedLevel(Player.Castle) < CastleNeeded)
            throw new Refusal("castle_enter_ancient");
        if (lord.Alliance is { } alliance && alliance.Kingdom != lord.Place.Kingdom)
            throw new Refusal("member_enter_ancient2");
        new StayAbroad(lord).NeedArmiesHome();
        var state = lord.StateIn(run);
        var area = AreaOf(lord.Tables, lord.Place.Kingdom);
        var land = turn.Cells.TerrainOf(kingdom);
        var place = state.Text("place") is { Length: > 0 } kept && turn.Cells.IsFree(Place.Parse(kept))
            ? Place.Parse(kept)
            : turn.Cells.Meadows(kingdom, turn.Dice)
                .First(at => land.IslandAt(at.X, at.Y) == area && turn.Cells.IsFree(at));
        state.Remove("place");
        state["ghost"] ??= lord.Tables["kelda_rule"].Int("ancient_first_ghosts");
        new StayAbroad(lord).Begin(place, run.End);
        new Honours(turn, run).Join(lord);
    }

    /// <param name="keepsPlace">He returns to the same place when he enters again.</param>
    public static void Leave(Player lord, bool keepsPlace)
    {
        var state = lord.StateIn(Inside(lord));
        new StayAbroad(lord).NeedArmiesHome();
        lord.UseOrBuy("TRANSFER_RANDOM", 1);
        if (keepsPlace)
            state["place"] = lord.Place.ToString();
        new StayAbroad(lord).End();
    }

    public static void TellPlaces(Player lord)
    {
        var (home, inside) = Places(lord);
        lord.Turn.Pushes.ToPlayer(
            lord.Id, AckMoveInAncient, new JsonObject { ["ancientPrePos"] = home, ["ancientCurPos"] = inside });
    }

    /// <summary>What a kingdom has chosen for its land in the realm; empty while it has none.</summary>
    public static string ColourOf(Turn turn, int kingdom) =>
        turn.Calendar.Running(Event) is { } run ? new Rebuilding(turn, run).ColourOf(kingdom) : "";

    /// <summary>In the realm a castle is safe on its own alliance's land.</summary>
    public static bool Shelters(Turn turn, Cell castle) =>
        castle.Place.Kingdom == KingdomOf(turn.Tables) && turn.Lords.Find(castle.Owner) is { Alliance: not 0 } lord
        && new Claims(turn).AllianceAt(castle.Place) == lord.Alliance;

    public static int AreaOf(GameTables tables, int kingdom) => tables["kingdoms"].Int($"{kingdom}.ancient_area");

    /// <summary>Empty while there is nothing to tell him of.</summary>
    public static JsonObject View(Player player)
    {
        if (Known(player.Turn) is not { } run || player.FinishedLevel(Player.Castle) < CastleTold)
            return [];
        var (tables, honour, (home, inside)) = (player.Tables, new Honours(player.Turn, run), Places(player));
        var view = new JsonObject
        {
            ["ancient_kid"] = KingdomOf(tables), ["activity_num"] = run.Number, ["start_time"] = run.Start,
            ["end_time"] = run.End, ["rank_start_time"] = run.Start, ["rank_end_time"] = honour.Period.End,
            ["kid"] = player.Home.Kingdom, ["ancient_area_no"] = AreaOf(tables, player.Home.Kingdom),
            ["kids"] = Contest.Rivals(tables).Keyed(static kingdom => $"{kingdom}", kingdom => AreaOf(tables, kingdom)),
            ["honorView"] = honour.View(player),
        };
        if (inside != null)
            (view["ancient_pre_pos"], view["ancient_cur_pos"]) = (home, inside);
        if (run.Holds(player.Now))
        {
            var works = new Rebuilding(player.Turn, run);
            (view["donateView"], view["eventsView"]) = (works.View(player), honour.EventsView(player));
            (view["colorId"], view["ancient_store"]) =
                (works.ColourOf(player.Home.Kingdom), player.StateIn(run).CopyOf("store"));
        }
        return view;
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (View(player) is { Count: > 0 } view)
            data["ancientView"] = view;
    }

    public override void CatchUp(Player player)
    {
        if (player.IsSeeded || player.Turn.Calendar.Latest(Event) is not { } run)
            return;
        if (Holds(player))
            new Rebuilding(player.Turn, run).Share(player);
        player.SendUnclaimed(run, () => new Honours(player.Turn, run).Unclaimed(player));
    }

    public override IEnumerable<long> Ends(Player player) => [player.Turn.Calendar.Running(Event)?.End ?? 0];

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        Holds(player) && player.Turn.Calendar.Running(Event) is { } run ? new Rebuilding(player.Turn, run).Buffs : [];

    public override void Summarize(Player player, JsonObject looks)
    {
        if (player.IsAbroad)
            looks["home"] = player.Home.Kingdom;
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (!Holds(player) || player.Turn.Calendar.Running(Event) is not { } run)
            return;
        var level = int.TryParse(target, out var number) ? number : 0;
        if (deed is Deed.Hunt or Deed.Lair)
            player.StateIn(run)["ghost"] = player.StateIn(run).Number("ghost") + amount * (level + 1);
        new Honours(player.Turn, run).Count(player, deed, amount, level);
    }

    public override IEnumerable<(string Path, long Count)> Counts(Player player, Predicate<string> isAsked)
    {
        if (!Holds(player) || player.Turn.Calendar.Running(Event) is not { } run
            || !player.Tables["ancient_rivals"].Any(board => isAsked(board.Key)))
            return [];
        var view = new Honours(player.Turn, run).View(player);
        return view["task_list"].Members().Select(static task => $"task_list.{task.Key}.num")
            .Concat(["person_honor", "group_honor", "king_honor"])
            .Select(path => ("ancientView.honorView." + path, view.Number(path)));
    }

    public override void OnWonderHeld(Wonder wonder, bool isFirst)
    {
        if (wonder.HolderLord is > 0 and < Lords.FirstSeeded)
            wonder.Turn.PlayerOf(wonder.HolderLord).Did(Deed.Wonder, 1, wonder.Id);
    }

    public override void Describe(Wonder wonder, Player viewer, JsonObject reply)
    {
        if (wonder.Place.Kingdom == KingdomOf(viewer.Tables) && viewer.Turn.Calendar.Running(Event) is { } run)
            reply["donateView"] = new Rebuilding(viewer.Turn, run).View(viewer);
    }

    private static (JsonObject? Home, JsonObject? Inside) Places(Player lord)
    {
        var kept = lord.Turn.Calendar.Running(Event) is { } run ? lord.StateIn(run).Text("place") : "";
        return Holds(lord)
            ? (Tree(lord.Home), Tree(lord.Place))
            : kept != "" ? (Tree(lord.Place), Tree(Place.Parse(kept))) : default;

        static JsonObject Tree(Place place) => new() { ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y };
    }
}
