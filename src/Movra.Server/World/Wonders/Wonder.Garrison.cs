namespace Movra.Server;

// Garrison: the armies that hold a wonder.
internal sealed partial class Wonder
{
    /// <summary>The armies in the wonder, its leader's first.</summary>
    public List<March> Garrison => [.. _tx.Marches.StayingAt(Place).OrderBy(march => march.OwnerId != LeaderId)];

    /// <summary>The holder's armies that are on their way to the wonder.</summary>
    public List<March> Incoming => _tx.Marches.HeadingFor(Place).FindAll(march => march.Handler is GuardWonderMarch);

    /// <summary>
    /// The maximum number of soldiers in the garrison: the rally limit of the lord who leads it. If no army is there or
    /// on its way, the limit of the alliance's leader applies.
    /// </summary>
    public long Capacity => Garrison.Concat(Incoming).FirstOrDefault() is { } leader
        ? Math.Max(Rally.GetMaxSoldiers(leader.Lord), leader.Army.Size)
        : Alliance.Find(_tx, HolderId) is { } alliance ? Rally.GetMaxSoldiers(_tx.GetPlayer(alliance.LeaderId)) : 0;

    public long FreeCapacity => Capacity - Garrison.Concat(Incoming).Sum(march => march.Army.Size);

    /// <summary>
    /// Adds an army that arrives for the holder. In a contest, the first army starts the countdown to winning.
    /// </summary>
    public void Admit(March march, bool takesCommand)
    {
        if (takesCommand)
            _tx.Marches.TakeCommand(march, Garrison);
        if (takesCommand || Garrison.Count == 0)
            SetLeader(march.OwnerId);
        Station(march);
        if (Cell.Data.Text("taken") != Contest!.Value.Id)
            StartCountdown(0);
    }

    public void Dismiss() => Garrison.Concat(Incoming).ToList().ForEach(_tx.Marches.SendHome);

    /// <summary>
    /// Called when armies may have left the wonder. If the leader's army has left, the next army's lord takes over. If
    /// no army is left, the countdown to winning is cancelled.
    /// </summary>
    public void UpdateLeader()
    {
        if (Garrison is [var first, ..])
        {
            if (first.OwnerId != LeaderId)
                SetLeader(first.OwnerId);
        }
        else if (_tx.Scheduler.TimeOf(nameof(WonderHeld), Place) > 0)
        {
            _tx.Scheduler.Cancel(nameof(WonderHeld), Place);
            Cell.Data.Remove("taken");
            _tx.Cells.Put(Cell);
        }
    }

    public void SetLeader(long lordId)
    {
        Cell.Data["lord"] = lordId;
        _tx.Cells.Put(Cell);
    }

    private void Station(March march)
    {
        if (Garrison.Find(other => other.OwnerId == march.OwnerId) is { } earlier)
            _tx.Marches.Merge(march, earlier);
        else
            _tx.Marches.PlaceOn(march, MarchHandler.Named(nameof(GuardWonderMarch)), Cell);
    }
}
