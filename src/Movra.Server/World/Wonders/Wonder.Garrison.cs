namespace Movra.Server;

// The armies that hold it.
internal sealed partial class Wonder
{
    /// <summary>Its leader's first.</summary>
    public List<March> Garrison => [.. _turn.Marches.StayingAt(Place).OrderBy(march => march.Owner != HolderLord)];

    /// <summary>The holder's armies that are on their way to it.</summary>
    public List<March> Coming => _turn.Marches.HeadingFor(Place).FindAll(march => march.Kind is GuardWonderMarch);

    /// <summary>
    /// As many soldiers as its leader could rally: who is there first, or on his way, or else the alliance's.
    /// </summary>
    public long Capacity => Garrison.Concat(Coming).FirstOrDefault() is { } leader
        ? Math.Max(Rally.LimitOf(leader.Lord), leader.Army.Size)
        : Alliance.Find(_turn, Holder) is { } alliance ? Rally.LimitOf(_turn.PlayerOf(alliance.Leader)) : 0;

    public long Room => Capacity - Garrison.Concat(Coming).Sum(march => march.Army.Size);

    /// <summary>
    /// An army of the holder arrives. The first to stand in it during a contest starts the holder's time.
    /// </summary>
    public void Admit(March march, bool leads)
    {
        if (leads)
            Garrison.FindAll(other => other.Owner != march.Owner)
                .ForEach(other => _turn.Marches.Dismiss(other, march.Lord));
        if (Garrison.Count == 0)
            Lead(march.Owner);
        Station(march);
        if (Cell.Data.Text("taken") != Contest!.Value.Id)
            StartClock(0);
    }

    public void Dismiss() => Garrison.Concat(Coming).ToList().ForEach(_turn.Marches.SendHome);

    /// <summary>After armies have left: the next leads, and without any the holder's time no longer runs.</summary>
    public void CloseRanks()
    {
        if (Garrison is [var first, ..])
        {
            if (first.Owner != HolderLord)
                Lead(first.Owner);
        }
        else if (_turn.Agenda.TimeOf(nameof(WonderHeld), Place) > 0)
        {
            _turn.Agenda.Cancel(nameof(WonderHeld), Place);
            Cell.Data.Remove("taken");
            _turn.Cells.Put(Cell);
        }
    }

    public void Lead(long lord)
    {
        Cell.Data["lord"] = lord;
        _turn.Cells.Put(Cell);
    }

    private void Station(March march)
    {
        if (Garrison.Find(other => other.Owner == march.Owner) is { } earlier)
            _turn.Marches.Merge(march, earlier);
        else
            _turn.Marches.Settle(march, MarchKind.Named(nameof(GuardWonderMarch)), Cell);
    }
}
