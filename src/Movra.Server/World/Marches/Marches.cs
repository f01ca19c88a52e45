using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Finds marches, sends them out and brings them home. A march's <see cref="MarchHandler"/> decides what happens at the
/// target.
/// </summary>
internal sealed class Marches(Transaction tx)
{
    public March? Find(long id) => Where("id = @0", id).FirstOrDefault();

    public List<March> Of(long lordId) => Where("owner = @0", lordId);

    /// <summary>Returns the armies that stay at a position, in the order in which they set out.</summary>
    public List<March> StayingAt(Place place) =>
        Where("kingdom = @0 AND x = @1 AND y = @2 AND leg = @3", place.Kingdom, place.X, place.Y,
            (int)MarchPhase.Staying);

    public List<March> HeadingFor(Place place) =>
        Where("kingdom = @0 AND x = @1 AND y = @2 AND leg = @3", place.Kingdom, place.X, place.Y, (int)MarchPhase.Out);

    /// <summary>
    /// Returns the marches that meet an SQL condition on the columns owner, victim, type, leg, mass, and the target's
    /// kingdom, x and y.
    /// </summary>
    public List<March> Where(string condition, params object?[] values) => tx.Sql
        .All($"SELECT id, data FROM marches WHERE {condition} ORDER BY id", values)
        .ConvertAll(row => tx.GetOrLoad(row[0]!, () => new March(tx, (long)row[0]!, SqlSession.ParseJson(row[1])))!);

    /// <summary>Returns the error code if a march can't get to its target, else null.</summary>
    public string? RefusalFor(Player lord, MarchType type, Cell target) =>
        target.Kind != CellKind.Wonder && new LandClaims(tx).IsBehindClosedCheckpoint(target.Place) ? "msg_reach_failed"
        : AncientMarchRules.RefusalFor(lord, type, target);

    /// <summary>Sends an army out of its city. Throws a refusal if the march isn't allowed.</summary>
    /// <param name="request">See <see cref="MarchHandler.Prepare"/>.</param>
    public March Send(Player lord, MarchType type, Place targetPlace, Army army, JsonObject? request = null)
    {
        if (targetPlace.Kingdom != lord.Place.Kingdom)
            throw new RefusalException("Maincity_305");
        if (Of(lord.Id).Count >= lord.MarchLimit && !lord.IsNpc)
            throw new RefusalException("Maincity_86");
        var target = tx.Cells.At(targetPlace);
        var handler = MarchHandler.For(type, target) ?? throw new RefusalException("msg_target_disappeared");
        if (RefusalFor(lord, type, target) is { } errorCode)
            throw new RefusalException(errorCode);
        army = handler.HasArmy ? army : Army.None;
        if (handler.HasArmy && army.Size < 1)
            throw new RefusalException("teleport_function_64");
        var others = handler.MergesWithOwnArmies
            ? StayingAt(targetPlace).Concat(HeadingFor(targetPlace)).Where(other => other.OwnerId == lord.Id) : [];
        var combined = others.Aggregate(army, static (all, other) => all.CombineWith(other.Army));
        if (!lord.IsNpc && combined.Heroes.Count > lord.HeroLimit)
            throw new RefusalException("msg_too_many_heroes");
        if (!lord.IsNpc && combined.Size > handler.MaxSoldiers(lord, combined))
            throw new RefusalException("msg_army_too_large");

        var id = tx.WorldData("marches").Long("last") + 1;
        tx.WorldData("marches")["last"] = id;
        var march = tx.Track(id, new March(tx, id, []) { Army = army });
        (march.Data["owner"], march.Data["sent"]) = (lord.Id, tx.Now);
        if (tx.Tables["expression"].ContainsKey(request.Text("emoji")))
            march.Data["emoji"] = request.Text("emoji");
        if (StayingAt(targetPlace).Exists(other => other.OwnerId == lord.Id))
            march.Data["supply"] = 1;
        SetTarget(march, handler, target);
        handler.Prepare(march, target, request ?? []);
        lord.SendOutArmy(march.Army);
        BeginLeg(march, MarchPhase.Out, march.Data.Long("seconds"));
        handler.OnSent(march);
        return march;
    }

    /// <summary>
    /// Gives an army that is already out a new target and handler. The new route starts at its lord's castle.
    /// </summary>
    public void Redirect(March march, MarchHandler handler, Cell target)
    {
        SetTarget(march, handler, target);
        BeginLeg(march, MarchPhase.Out, march.Data.Long("seconds"));
    }

    /// <param name="seconds">The length of the stay; 0 to stay until the army is sent home.</param>
    public void Stay(March march, long seconds = 0) => BeginLeg(march, MarchPhase.Staying, seconds);

    /// <summary>Puts an army on a cell at once, with the given handler. Its route home starts there.</summary>
    public void PlaceOn(March march, MarchHandler handler, Cell cell, long seconds = 0)
    {
        SetTarget(march, handler, cell);
        Stay(march, seconds);
    }

    /// <summary>Sends an army home, whether it stays somewhere or is still on its way out.</summary>
    public void SendHome(March march)
    {
        if (march.Phase == MarchPhase.Staying)
        {
            march.Handler.OnStayEnding(march);
            BeginLeg(march, MarchPhase.Back, march.Data.Long("seconds"));
        }
        else if (march.Phase == MarchPhase.Out)
        {
            // Turns the army around where it is now. The start of the way home is set back, as if the army came from
            // the target.
            var remainingSeconds = march.End - tx.Now;
            BeginLeg(march, MarchPhase.Back,
                remainingSeconds <= 0 ? march.Data.Long("seconds") : Math.Max(1, tx.Now - march.Start),
                remainingSeconds);
        }
    }

    /// <summary>Sends an army home, and tells its owner if another lord has ordered it.</summary>
    public void Dismiss(March march, Player? by)
    {
        SendHome(march);
        if (by != null && march.OwnerId != by.Id)
            Reports.Send(tx, march.OwnerId, "report_dismissed", march.Target, by.Name);
    }

    /// <summary>
    /// Called when the army of a garrison's new leader arrives. Sends home the armies that were there when he set out;
    /// later ones stay under his command.
    /// </summary>
    public void TakeCommand(March march, List<March> garrison) =>
        garrison.FindAll(other => other.Start <= march.Data.Long("sent"))
            .ForEach(other => Dismiss(other, march.Lord));

    /// <summary>Shortens the remaining time of a march's leg by the given share.</summary>
    public void SpeedUp(March march, double share)
    {
        BeginLeg(march, march.Phase, Math.Max(1, (long)((march.End - tx.Now) * (1 - share))),
            (long)((tx.Now - march.Start) * (1 - share)));
        march.Handler.OnSpedUp(march);
    }

    /// <summary>Brings an army into its city at once, with all that it carries.</summary>
    public void Disband(March march)
    {
        BeginLeg(march, MarchPhase.Ended, 0);
        march.Lord.TakeBackArmy(march.Army);
        march.Lord.Gain(march.Cargo);
        march.Handler.OnReturned(march);
    }

    /// <summary>Makes an army part of another one of the same lord.</summary>
    public void Merge(March supply, March into)
    {
        into.Army = into.Army.CombineWith(supply.Army);
        BeginLeg(supply, MarchPhase.Ended, 0);
    }

    [Scheduled]
    private static void EndLeg(Transaction tx, string id)
    {
        var march = tx.Marches.Find(long.Parse(id))!;
        if (march.Phase == MarchPhase.Staying)
        {
            march.Handler.OnTimeUp(march);
        }
        else if (march.Phase == MarchPhase.Back)
        {
            tx.Marches.Disband(march);
        }
        else
        {
            if (tx.Cells.At(march.Target) is var target && march.Handler.CanTarget(target))
                march.Handler.OnArrived(march, target);
            else
                Reports.Notify(march, "report_gone");
            if (march.Phase == MarchPhase.Out && march.End <= tx.Now)
                tx.Marches.SendHome(march);
        }
    }

    private void SetTarget(March march, MarchHandler handler, Cell target)
    {
        var route = Routes.Between(tx, march.Lord.Place, target.Place);
        var holder = tx.Lords.Find(target.OwnerId);
        march.Data.Merge(new JsonObject
        {
            ["type"] = (int)handler.Type, ["kind"] = handler.GetType().Name, ["route"] = string.Join(' ', route),
            ["victim"] = target.OwnerId, ["seconds"] = TravelSeconds(march, handler, route, target),
            ["queue"] = new JsonObject
            {
                ["mapTp"] = (int)target.Kind, ["mapInfoId"] = CellViews.IdOf(target), ["lv"] = target.Data.Int("lv"),
                ["name"] = holder?.Name ?? "", ["buildId"] = target.Data.Text("info.buildId"),
            },
        });
    }

    private int TravelSeconds(March march, MarchHandler handler, List<Place> route, Cell target)
    {
        var lord = march.Lord;
        var rules = tx.Tables["kelda_rule"];
        var pace = handler.GetPace(target);
        var speed = pace.Speed != null
            ? rules.Int(pace.Speed)
            : march.Army.Soldiers.Max(soldiers => lord.SoldierRow(soldiers.Id).Int("speed"));
        var buff = pace.Buff == null ? 0 : lord.GetBuffAsFloat(pace.Buff);
        if (pace == MarchPace.Attack && lord.PermanentBuff("10_u_spd_march") is > 0 and var homeBuff
            && lord.HasHomeAdvantageAt(route[^1]))
            buff += (float)homeBuff;
        return MarchRule.CalculateTravelSeconds(Routes.Length(route), speed, buff, rules.Int(pace.MinTime));
    }

    /// <param name="elapsed">Seconds of the leg that count as already done.</param>
    private void BeginLeg(March march, MarchPhase phase, long seconds, long elapsed = 0)
    {
        (march.Data["leg"], march.Data["start"], march.Data["end"]) =
            ((int)phase, tx.Now - elapsed, seconds > 0 ? tx.Now + seconds : 0);
        if (seconds > 0)
            tx.Scheduler.Schedule(nameof(EndLeg), march.Id, march.End);
        else
            tx.Scheduler.Cancel(nameof(EndLeg), march.Id);
        march.Save();
    }
}
