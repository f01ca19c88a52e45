using System.Text.Json.Nodes;

namespace Movra.Server;

// Currencies and items, and the reports that tell the client how they have changed.
internal sealed partial class Player
{
    private const string MissedGoods = "missed_goods", MissedSections = "missed_sections",
        MissedCounts = "missed_counts";

    private static readonly HashSet<string> s_currencies = ["G", "D", "W", "I", "S", "R", "M", "HEP", "H_DUST"];

    private readonly List<(string Id, long Diff)> _changedGoods = [];
    private readonly HashSet<string> _changedSections = [];

    public static bool IsCurrency(string id) => s_currencies.Contains(id);

    public long GetOwnedAmount(string id) => Data.Long(PathOf(id));

    /// <summary>
    /// Adds goods, or takes them if the difference is negative. Refuses to take more than the player has.
    /// </summary>
    public void ChangeGoods(string id, long diff)
    {
        if (diff == 0)
            return;
        ChangeGoodsSilently(id, diff);
        _changedGoods.Add((id, diff));
    }

    /// <summary>Adds or takes goods without reporting it, because the client makes the same change by itself.</summary>
    public void ChangeGoodsSilently(string id, long diff)
    {
        var owned = GetOwnedAmount(id) + diff;
        if (owned < 0)
            throw new RefusalException(id == "D" ? "msg_code_2" : "msg_code_1412");
        if (owned == 0 && !IsCurrency(id))
            Data.Drop(PathOf(id));
        else
            Data.Set(PathOf(id), owned);
        if (IsCurrency(id))
            _changedSections.Add("money");
        CountDeed(Deed.Spend, -diff, id);
    }

    /// <summary>
    /// Takes goods that the client subtracts by itself. The client is sent the amount left and a difference of 0.
    /// </summary>
    public void TakeAndReportTotal(string id, long count)
    {
        ChangeGoodsSilently(id, -count);
        _changedGoods.Add((id, 0));
    }

    /// <summary>
    /// Takes diamonds that may be returned later. They don't count as spent. Otherwise a player could reach an event's
    /// spending goal and then get his diamonds back.
    /// </summary>
    public void ReserveDiamonds(long diamonds)
    {
        if (GetOwnedAmount("D") < diamonds)
            throw new RefusalException("msg_code_2");
        TakeUncounted("D", diamonds);
    }

    /// <summary>Takes a currency without counting it as spent by the player.</summary>
    public void TakeUncounted(string id, long amount)
    {
        Data.Set(PathOf(id), GetOwnedAmount(id) - amount);
        _changedSections.Add("money");
    }

    /// <summary>Adds everything in a reward: goods, heroes, hero equipment and essences.</summary>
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
                ChangeGoods(id, count);
        }
    }

    /// <summary>Takes items, and buys missing ones for diamonds.</summary>
    public void UseOrBuy(string item, long count, bool silently = false)
    {
        if (count < 1)
            throw new RefusalException("msg_use_failed");
        var bought = Math.Max(0, count - GetOwnedAmount(item));
        if (bought > 0)
        {
            var price = _tables["item_sell"].Long($"{item}.D_purchase");
            ChangeGoods("D", -checked(price > 0 ? price * bought : throw new RefusalException("no_enough_item")));
        }
        if (silently)
            ChangeGoodsSilently(item, bought - count);
        else
            ChangeGoods(item, bought - count);
    }

    /// <summary>
    /// Adds all unreported changes to a reply or message, in the form that clients merge into their own data.
    /// </summary>
    public void ReportChanges(JsonObject reply, bool currenciesAsItems)
    {
        var items = new JsonArray();
        foreach (var change in _changedGoods.Where(c => currenciesAsItems || !IsCurrency(c.Id)).GroupBy(c => c.Id))
            items.Add(new JsonObject { ["itemId"] = change.Key, ["num"] = GetOwnedAmount(change.Key),
                ["diff"] = change.Sum(c => c.Diff) });
        ReportPieces(items);
        ReportHeroes(items);
        if (items.Count > 0)
            reply["syncItem"] = items;
        foreach (var section in _changedSections)
        {
            reply[section] = section switch
            {
                "money" => Data.At("user_info.score")!.DeepClone(),
                "lord_sword" => Data.Long("lord.sword"),
                "lord_exp" => Data.Long("lord.exp"),
                "lord_lv" => Data.Long("lord.lv"),
                "grow_task" => GrowthTasks.CurrentTasks(this).DeepClone(),
                _ => Data[section]!.DeepClone(),
            };
        }
        // Reports the progress of goals again. Clients recalculate it from the changed values, which may be lower than
        // the best value that the server keeps.
        if (_changedSections.Count > 0)
            MarkGoalsChanged();
        ClearChanges();
    }

    /// <summary>
    /// Marks a section of <see cref="Data"/> that has changed in a way the client can't know. The client then receives
    /// the whole section.
    /// </summary>
    public void MarkChanged(string section) => _changedSections.Add(section);

    /// <summary>
    /// Removes the mark of a changed section, because the reply already contains the change in another form.
    /// </summary>
    public void MarkReported(string section) => _changedSections.Remove(section);

    public void ForgetChanges()
    {
        ClearChanges();
        _changedDeeds.Clear();
    }

    /// <summary>Reports everything that changed while the player had no socket connection.</summary>
    public void PushMissed()
    {
        ServerData.Remove(MissedGoods, out var goods);
        _changedGoods.AddRange(goods.Members().Select(static goods => (goods.Key, 0L)));
        ServerData.Remove(MissedSections, out var sections);
        _changedSections.UnionWith(sections.Members().Select(static section => section.Key));
        ServerData.Remove(MissedValues, out var paths);
        foreach (var (path, _) in paths.Members())
            PushValue(path);
        if (ServerData.Remove(MissedCounts))
            MarkAllCountsChanged();
    }

    /// <summary>Forgets the changes that the client has missed, because it is about to receive all data.</summary>
    public void ForgetMissed()
    {
        foreach (var key in (string[])[MissedGoods, MissedSections, MissedCounts, MissedValues, UnsentReturn])
            ServerData.Remove(key);
        _changedDeeds.Clear();
    }

    /// <summary>
    /// Pushes the changes that no reply has reported. If the client is disconnected, records them for later.
    /// </summary>
    private void PushChanges()
    {
        if (_changedGoods.Count + _changedSections.Count > 0 && !IsNpc && !Tx.Services.Sockets.IsConnected(Id))
        {
            _changedGoods.ForEach(change => ServerData.GetOrAdd(MissedGoods)[change.Id] = 1);
            foreach (var section in _changedSections)
                ServerData.GetOrAdd(MissedSections)[section] = 1;
        }
        var changes = new JsonObject();
        ReportChanges(changes, currenciesAsItems: true);
        if (changes.Count > 0)
            Tx.Pushes.FirstToPlayer(Id, Shell.Pb3.Proto.Types.No.AckItemDataSync, changes);
        // Sends the counts last, because the client may also count by itself when it handles the other messages.
        var counts = new JsonObject();
        ReportCounts(counts);
        if (counts.Count > 0 && Tx.Services.Sockets.IsConnected(Id))
            Tx.Pushes.ToPlayer(Id, Shell.Pb3.Proto.Types.No.AckItemDataSync, counts);
        else if (counts.Count > 0)
            ServerData[MissedCounts] = 1;
    }

    private void ClearChanges()
    {
        _changedGoods.Clear();
        _changedSections.Clear();
        _newPieces.Clear();
        _newHeroes.Clear();
    }

    private static string PathOf(string id) => (IsCurrency(id) ? "user_info.score." : "bagView.item_list.") + id;
}
