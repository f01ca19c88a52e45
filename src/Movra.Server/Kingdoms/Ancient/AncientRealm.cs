using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The ancient realm: a kingdom that castles of all other kingdoms can enter while its event is running. Only deeds
/// done inside it count for the event.
/// </summary>
internal sealed class AncientRealm : Feature
{
    public const string Event = "ANCIENT";

    /// <summary>The castle level from which lords can enter. No other event requires a higher one.</summary>
    public const int MinCastleLevel = 20;

    private const int MinCastleLevelToSee = 10;
    private const long NoticeTime = 2 * Calendar.SecondsPerDay;

    public static int GetKingdom(GameTables tables) =>
        int.Parse(tables["kingdoms"].First(static row => row.Value.Int("ancient") == 1).Key);

    public static bool Contains(Player lord) => lord.IsAbroad && lord.Place.Kingdom == GetKingdom(lord.Tables);

    /// <summary>
    /// Returns the event's running period, or the next one if it has already been announced; otherwise null.
    /// </summary>
    public static Period? AnnouncedPeriod(Transaction tx) =>
        tx.Calendar.Running(Event)
        ?? (tx.Calendar.Next(Event) is { } next && next.Start - tx.Now <= NoticeTime ? next : null);

    /// <summary>
    /// Returns the number of completed rebuilding stages, and the time at which the next will be completed if no player
    /// donates. Both are 0 while the event isn't running.
    /// </summary>
    public static (int Number, long Next) GetRebuildingStage(Transaction tx) =>
        tx.Calendar.Running(Event) is { } period ? new Rebuilding(tx, period).Status : default;

    /// <summary>Returns the event's running period; refuses a lord who isn't in the realm.</summary>
    public static Period RequireInside(Player lord) =>
        Contains(lord) ? lord.RequirePeriod(Event) : throw new RefusalException("msg_ancient_outside");

    public static void Enter(Player lord, int kingdom)
    {
        var (tx, period) = (lord.Tx, lord.RequirePeriod(Event));
        if (kingdom != GetKingdom(lord.Tables) || lord.IsAbroad)
            throw RefusalException.Impossible();
        if (lord.FinishedLevel(Player.CastleSlot) < MinCastleLevel)
            throw new RefusalException("castle_enter_ancient");
        if (lord.Alliance is { } alliance && alliance.Kingdom != lord.Place.Kingdom)
            throw new RefusalException("member_enter_ancient2");
        new StayAbroad(lord).CheckArmiesHome();
        var state = lord.StateIn(period);
        var area = AreaOf(lord.Tables, lord.Place.Kingdom);
        var terrain = tx.Cells.TerrainOf(kingdom);
        var place = state.Text("place") is { Length: > 0 } saved && tx.Cells.IsFree(Place.Parse(saved))
            ? Place.Parse(saved)
            : tx.Cells.PickRandomMeadows(kingdom, tx.Random)
                .First(at => terrain.IslandAt(at.X, at.Y) == area && tx.Cells.IsFree(at));
        state.Remove("place");
        state["ghost"] ??= lord.Tables["kelda_rule"].Int("ancient_first_ghosts");
        new StayAbroad(lord).Begin(place, period.End);
        new Honours(tx, period).OnEntered(lord);
    }

    /// <param name="keepsPlace">Whether the lord returns to the same position when he enters again, if it is still
    /// free.</param>
    public static void Leave(Player lord, bool keepsPlace)
    {
        var state = lord.StateIn(RequireInside(lord));
        new StayAbroad(lord).CheckArmiesHome();
        lord.UseOrBuy("TRANSFER_RANDOM", 1);
        if (keepsPlace)
            state["place"] = lord.Place.ToString();
        new StayAbroad(lord).End();
    }

    public static void PushPlaces(Player lord)
    {
        var (home, inside) = Places(lord);
        lord.Tx.Pushes.ToPlayer(
            lord.Id, AckMoveInAncient, new JsonObject { ["ancientPrePos"] = home, ["ancientCurPos"] = inside });
    }

    /// <summary>Returns the colour that a kingdom has chosen for its land in the realm; empty if it has none.</summary>
    public static string ColourOf(Transaction tx, int kingdom) =>
        tx.Calendar.Running(Event) is { } period ? new Rebuilding(tx, period).ColourOf(kingdom) : "";

    /// <summary>Whether a castle in the realm can't be attacked because it stands on its own alliance's land.</summary>
    public static bool IsProtected(Transaction tx, Cell castle) =>
        castle.Place.Kingdom == GetKingdom(tx.Tables) && tx.Lords.Find(castle.OwnerId) is { AllianceId: not 0 } lord
        && new LandClaims(tx).AllianceAt(castle.Place) == lord.AllianceId;

    /// <summary>
    /// Returns the island of the ancient realm on which a kingdom's lords arrive; 0 if the kingdom has none.
    /// </summary>
    public static int AreaOf(GameTables tables, int kingdom) => tables["kingdoms"].Int($"{kingdom}.ancient_area");

    /// <summary>Whether a player's castle is high enough for him to know of the event.</summary>
    public static bool IsVisibleTo(Player player) => player.FinishedLevel(Player.CastleSlot) >= MinCastleLevelToSee;

    /// <summary>
    /// Returns the event's data for the client. It is empty while the event is neither announced nor running, and for
    /// players whose castle level is too low.
    /// </summary>
    public static JsonObject View(Player player)
    {
        if (AnnouncedPeriod(player.Tx) is not { } period || !IsVisibleTo(player))
            return [];
        var (tables, honours, (home, inside)) = (player.Tables, new Honours(player.Tx, period), Places(player));
        var view = new JsonObject
        {
            ["ancient_kid"] = GetKingdom(tables), ["activity_num"] = period.Number, ["start_time"] = period.Start,
            ["end_time"] = period.End, ["rank_start_time"] = period.Start, ["rank_end_time"] = honours.Period.End,
            ["kid"] = player.Home.Kingdom, ["ancient_area_no"] = AreaOf(tables, player.Home.Kingdom),
            ["kids"] = Leaderboard.GetKingdoms(tables)
                .ToJsonObject(static kingdom => $"{kingdom}", kingdom => AreaOf(tables, kingdom)),
            ["honorView"] = honours.View(player),
        };
        if (inside != null)
            (view["ancient_pre_pos"], view["ancient_cur_pos"]) = (home, inside);
        if (period.Contains(player.Now))
        {
            var rebuilding = new Rebuilding(player.Tx, period);
            (view["donateView"], view["eventsView"]) = (rebuilding.View(player), honours.EventsView(player));
            (view["colorId"], view["ancient_store"]) =
                (rebuilding.ColourOf(player.Home.Kingdom), player.StateIn(period).CopyOf("store"));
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
        if (player.IsNpc || player.Tx.Calendar.Latest(Event) is not { } period)
            return;
        if (Contains(player))
            new Rebuilding(player.Tx, period).GiveStageRewards(player);
        player.SendUnclaimed(period, () => new Honours(player.Tx, period).Unclaimed(player));
    }

    public override IEnumerable<long> EndTimes(Player player) => [player.Tx.Calendar.Running(Event)?.End ?? 0];

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        Contains(player) && player.Tx.Calendar.Running(Event) is { } period
        ? new Rebuilding(player.Tx, period).Buffs : [];

    public override void Summarize(Player player, JsonObject looks)
    {
        if (player.IsAbroad)
            looks["home"] = player.Home.Kingdom;
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (!Contains(player) || player.Tx.Calendar.Running(Event) is not { } period)
            return;
        var level = int.TryParse(target, out var number) ? number : 0;
        if (deed is Deed.Hunt or Deed.LairDefeated)
            player.StateIn(period)["ghost"] = player.StateIn(period).Long("ghost") + amount * (level + 1);
        new Honours(player.Tx, period).AddPoints(player, deed, amount, level);
    }

    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked)
    {
        if (!Contains(player) || player.Tx.Calendar.Running(Event) is not { } period
            || !player.Tables["ancient_rivals"].Any(board => isAsked(board.Key)))
            return [];
        var view = new Honours(player.Tx, period).View(player);
        return view["task_list"].Members().Select(static task => $"task_list.{task.Key}.num")
            .Concat(["person_honor", "group_honor", "king_honor"])
            .Select(path => ("ancientView.honorView." + path, view.Long(path)))
            .Append(("ancientView.donateView.ghost", player.StateIn(period).Long("ghost")));
    }

    public override void OnWonderHeld(Wonder wonder, bool isFirst)
    {
        if (wonder.LeaderId is > 0 and < Lords.FirstNpcId)
            wonder.Tx.GetPlayer(wonder.LeaderId).CountDeed(Deed.Wonder, 1, wonder.Id);
    }

    public override void Describe(Wonder wonder, Player viewer, JsonObject reply)
    {
        if (wonder.Place.Kingdom == GetKingdom(viewer.Tables) && viewer.Tx.Calendar.Running(Event) is { } period)
            reply["donateView"] = new Rebuilding(viewer.Tx, period).View(viewer);
    }

    /// <summary>
    /// Returns the positions of the lord's castle outside and inside the realm: the current one, and the one to which
    /// the castle can return. Both are null if it has no position inside.
    /// </summary>
    private static (JsonObject? Home, JsonObject? Inside) Places(Player lord)
    {
        var saved = lord.Tx.Calendar.Running(Event) is { } period ? lord.StateIn(period).Text("place") : "";
        return Contains(lord)
            ? (Tree(lord.Home), Tree(lord.Place))
            : saved != "" ? (Tree(lord.Place), Tree(Place.Parse(saved))) : default;

        static JsonObject Tree(Place place) => new() { ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y };
    }
}
