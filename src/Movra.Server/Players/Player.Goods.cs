using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Currencies and items, and what a reply has to say about their changes.</summary>
internal sealed partial class Player
{
    private const string MissedGoods = "missed_goods", MissedSections = "missed_sections",
        MissedCounts = "missed_counts";

    private static readonly HashSet<string> s_currencies = ["G", "D", "W", "I", "S", "R", "M", "HEP", "H_DUST"];

    private readonly List<(string Id, long Diff)> _changes = [];
    private readonly HashSet<string> _touched = [];

    public static bool IsCurrency(string id) => s_currencies.Contains(id);

    public long Owned(string id) => Data.Long(PathOf(id));

    /// <summary>Adds to the player's goods, or takes from them; refuses to take what isn't there.</summary>
    public void Change(string id, long diff)
    {
        if (diff == 0)
            return;
        ChangeSilently(id, diff);
        _changes.Add((id, diff));
    }

    /// <summary>The same for goods that the client counts by itself: its reply must not name them again.</summary>
    public void ChangeSilently(string id, long diff)
    {
        var owned = Owned(id) + diff;
        if (owned < 0)
            throw new RefusalException(id == "D" ? "msg_code_2" : "msg_code_1412");
        if (owned == 0 && !IsCurrency(id))
            Data.Drop(PathOf(id));
        else
            Data.Set(PathOf(id), owned);
        if (IsCurrency(id))
            _touched.Add("money");
        CountDeed(Deed.Spend, -diff, id);
    }

    /// <summary>
    /// Takes goods whose loss the client counts by itself: the reply tells what is left, and no difference.
    /// </summary>
    public void Take(string id, long count)
    {
        ChangeSilently(id, -count);
        _changes.Add((id, 0));
    }

    /// <summary>
    /// Takes diamonds that may come back. They aren't spent yet, or events that count spending could be won for
    /// nothing.
    /// </summary>
    public void SetAside(long diamonds)
    {
        if (Owned("D") < diamonds)
            throw new RefusalException("msg_code_2");
        Forfeit("D", diamonds);
    }

    /// <summary>A currency is taken from him, which is no spending of his.</summary>
    public void Forfeit(string id, long amount)
    {
        Data.Set(PathOf(id), Owned(id) - amount);
        _touched.Add("money");
    }

    /// <summary>Adds a reward.</summary>
    public void Gain(JsonNode? reward)
    {
        foreach (var (id, count) in reward.Amounts())
        {
            if (_tables["hero_eq"].ContainsKey(id))
                AddPieces(id, count);
            else if (_tables["hero"].ContainsKey(id))
                GainHero(id, count);
            else if (_tables["kelda_lair_de"].ContainsKey(id))
                new Alchemist(this).Add(id, count);
            else
                Change(id, count);
        }
    }

    /// <summary>Takes items; those that the player lacks are bought with diamonds on the way.</summary>
    public void UseOrBuy(string item, long count, bool silently = false)
    {
        if (count < 1)
            throw new RefusalException("msg_use_failed");
        var bought = Math.Max(0, count - Owned(item));
        if (bought > 0)
        {
            var price = _tables["item_sell"].Long($"{item}.D_purchase");
            Change("D", -checked(price > 0 ? price * bought : throw new RefusalException("no_enough_item")));
        }
        if (silently)
            ChangeSilently(item, bought - count);
        else
            Change(item, bought - count);
    }

    /// <summary>
    /// Adds to the reply what changed besides the action's own answer, in the form that every client merges.
    /// </summary>
    public void Report(JsonObject reply, bool currenciesAsItems)
    {
        var items = new JsonArray();
        foreach (var change in _changes.Where(c => currenciesAsItems || !IsCurrency(c.Id)).GroupBy(c => c.Id))
            items.Add(new JsonObject { ["itemId"] = change.Key, ["num"] = Owned(change.Key),
                ["diff"] = change.Sum(c => c.Diff) });
        ReportPieces(items);
        ReportHeroes(items);
        if (items.Count > 0)
            reply["syncItem"] = items;
        foreach (var section in _touched)
        {
            reply[section] = section switch
            {
                "money" => Data.At("user_info.score")!.DeepClone(),
                "lord_sword" => Data.Long("lord.sword"),
                "lord_exp" => Data.Long("lord.exp"),
                "lord_lv" => Data.Long("lord.lv"),
                "grow_task" => GrowthTasks.Handed(this).DeepClone(),
                _ => Data[section]!.DeepClone(),
            };
        }
        // The client follows its lord's figures downwards, too, where a goal keeps the best.
        if (_touched.Count > 0)
            MarkGoalsChanged();
        ClearChanges();
    }

    /// <summary>
    /// A section of <see cref="Data"/> has changed in a way that the client can't know: it gets all of it anew.
    /// </summary>
    public void MarkChanged(string section) => _touched.Add(section);

    /// <summary>The reply tells of a section in a way of its own.</summary>
    public void MarkReported(string section) => _touched.Remove(section);

    public void ForgetChanges()
    {
        ClearChanges();
        _counted.Clear();
    }

    /// <summary>What changed while he had no socket goes out with this turn.</summary>
    public void PushMissed()
    {
        ServerData.Remove(MissedGoods, out var goods);
        _changes.AddRange(goods.Members().Select(static goods => (goods.Key, 0L)));
        ServerData.Remove(MissedSections, out var sections);
        _touched.UnionWith(sections.Members().Select(static section => section.Key));
        ServerData.Remove(Untold, out var paths);
        foreach (var (path, _) in paths.Members())
            PushValue(path);
        if (ServerData.Remove(MissedCounts))
            MarkAllCountsChanged();
    }

    /// <summary>His client gets everything anew.</summary>
    public void ForgetMissed()
    {
        foreach (var kind in (string[])[MissedGoods, MissedSections, MissedCounts, Untold, HomeUntold])
            ServerData.Remove(kind);
        _counted.Clear();
    }

    /// <summary>What no reply has reported goes over the socket.</summary>
    private void PushChanges()
    {
        if (_changes.Count + _touched.Count > 0 && !IsNpc && !Tx.Services.Sockets.IsConnected(Id))
        {
            _changes.ForEach(change => ServerData.GetOrAdd(MissedGoods)[change.Id] = 1);
            foreach (var section in _touched)
                ServerData.GetOrAdd(MissedSections)[section] = 1;
        }
        var changes = new JsonObject();
        Report(changes, currenciesAsItems: true);
        if (changes.Count > 0)
            Tx.Pushes.FirstToPlayer(Id, Shell.Pb3.Proto.Types.No.AckItemDataSync, changes);
        // Last, because handlers of the turn's other messages may count along.
        var counts = new JsonObject();
        ReportCounts(counts);
        if (counts.Count > 0 && Tx.Services.Sockets.IsConnected(Id))
            Tx.Pushes.ToPlayer(Id, Shell.Pb3.Proto.Types.No.AckItemDataSync, counts);
        else if (counts.Count > 0)
            ServerData[MissedCounts] = 1;
    }

    private void ClearChanges()
    {
        _changes.Clear();
        _touched.Clear();
        _newPieces.Clear();
        _newHeroes.Clear();
    }

    private static string PathOf(string id) => (IsCurrency(id) ? "user_info.score." : "bagView.item_list.") + id;
}
