using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Finds marches and moves them from leg to leg. What they do at their target is up to their <see cref="MarchKind"/>.
/// </summary>
internal sealed class Marches(Turn turn)
{
    public March? Find(long id) => Where("id = @0", id).FirstOrDefault();

    public List<March> Of(long lord) => Where("owner = @0", lord);

    /// <summary>In the order in which they set out.</summary>
    public List<March> StayingAt(Place place) =>
        Where("kingdom = @0 AND x = @1 AND y = @2 AND leg = @3", place.Kingdom, place.X, place.Y, (int)Leg.Staying);

    public List<March> HeadingFor(Place place) =>
        Where("kingdom = @0 AND x = @1 AND y = @2 AND leg = @3", place.Kingdom, place.X, place.Y, (int)Leg.Out);

    /// <summary>By the columns owner, victim, type, leg, mass, and kingdom, x and y of the target.</summary>
    public List<March> Where(string condition, params object?[] values) => turn.Rows
        .All($"SELECT id, data FROM marches WHERE {condition} ORDER BY id", values)
        .ConvertAll(row => turn.Once(row[0]!, () => new March(turn, (long)row[0]!, Rows.Tree(row[1])))!);

    /// <summary>The refusal of a march that can't get there; null when its way is open.</summary>
    public string? Obstacle(Player lord, MarchType type, Cell target) =>
        target.Kind != CellKind.Wonder && new Claims(turn).IsClosed(target.Place) ? "msg_reach_failed"
        : AncientRoads.Obstacle(lord, type, target);

    /// <summary>Sends an army out of its city, or refuses.</summary>
    /// <param name="order">See <see cref="MarchKind.Check"/>.</param>
    public March Send(Player lord, MarchType type, Place to, Army army, JsonObject? order = null)
    {
        if (to.Kingdom != lord.Place.Kingdom)
            throw new Refusal("Maincity_305");
        if (Of(lord.Id).Count >= lord.MarchLimit && !lord.IsSeeded)
            throw new Refusal("Maincity_86");
        var target = turn.Cells.At(to);
        var kind = MarchKind.For(type, target) ?? throw new Refusal("msg_target_disappeared");
        if (Obstacle(lord, type, target) is { } refusal)
            throw new Refusal(refusal);
        army = kind.HasArmy ? army : Army.None;
        if (kind.HasArmy && army.Size < 1)
            throw new Refusal("teleport_function_64");
        var others = kind.JoinsOwn ? StayingAt(to).Concat(HeadingFor(to)).Where(other => other.Owner == lord.Id) : [];
        var whole = others.Aggregate(army, static (all, other) => all.With(other.Army));
        if (!lord.IsSeeded && whole.Heroes.Count > lord.HeroLimit)
            throw new Refusal("msg_too_many_heroes");
        if (!lord.IsSeeded && whole.Size > kind.MostSoldiers(lord, whole))
            throw new Refusal("msg_army_too_large");

        var id = turn.Fact("marches").Number("last") + 1;
        turn.Fact("marches")["last"] = id;
        var march = turn.Hold(id, new March(turn, id, []) { Army = army });
        march.Data["owner"] = lord.Id;
        if (turn.Tables["expression"].ContainsKey(order.Text("emoji")))
            march.Data["emoji"] = order.Text("emoji");
        if (StayingAt(to).Exists(other => other.Owner == lord.Id))
            march.Data["supply"] = 1;
        Aim(march, kind, target);
        kind.Check(march, target, order ?? []);
        lord.Muster(march.Army);
        Begin(march, Leg.Out, march.Data.Number("seconds"));
        kind.Sent(march);
        return march;
    }

    /// <summary>
    /// Sends an army that is out already from its castle to another target, as another type of march.
    /// </summary>
    public void Redirect(March march, MarchKind kind, Cell target)
    {
        Aim(march, kind, target);
        Begin(march, Leg.Out, march.Data.Number("seconds"));
    }

    /// <param name="seconds">0 until it is sent home.</param>
    public void Stay(March march, long seconds = 0) => Begin(march, Leg.Staying, seconds);

    /// <summary>An army stands at a cell at once, as the given kind; its way home begins there.</summary>
    public void Settle(March march, MarchKind kind, Cell cell, long seconds = 0)
    {
        Aim(march, kind, cell);
        Stay(march, seconds);
    }

    /// <summary>From its stay, or from where it is on its way out.</summary>
    public void SendHome(March march)
    {
        if (march.Leg == Leg.Staying)
        {
            march.Kind.EndStay(march);
            Begin(march, Leg.Back, march.Data.Number("seconds"));
        }
        else if (march.Leg == Leg.Out)
        {
            // The way back counts from the target, so that the army turns where it stands.
            var ahead = march.End - turn.Now;
            Begin(march, Leg.Back,
                ahead <= 0 ? march.Data.Number("seconds") : Math.Max(1, turn.Now - march.Start), ahead);
        }
    }

    /// <summary>Sends an army home by a lord's order, if there is one: another lord hears why his comes back.</summary>
    public void Dismiss(March march, Player? by)
    {
        SendHome(march);
        if (by != null && march.Owner != by.Id)
            Reports.Send(turn, march.Owner, "report_dismissed", march.Target, by.Name);
    }

    /// <summary>Takes a share off what is left of its leg.</summary>
    public void Hasten(March march, double share)
    {
        Begin(march, march.Leg, Math.Max(1, (long)((march.End - turn.Now) * (1 - share))),
            (long)((turn.Now - march.Start) * (1 - share)));
        march.Kind.Hastened(march);
    }

    /// <summary>It is in its city at once, with all that it carries.</summary>
    public void Disband(March march)
    {
        Begin(march, Leg.Ended, 0);
        march.Lord.Dismiss(march.Army);
        march.Lord.Gain(march.Load);
        march.Kind.Return(march);
    }

    /// <summary>An army becomes part of another of its lord's.</summary>
    public void Merge(March supply, March into)
    {
        into.Army = into.Army.With(supply.Army);
        Begin(supply, Leg.Ended, 0);
    }

    [Due]
    private static void EndLeg(Turn turn, string id)
    {
        var march = turn.Marches.Find(long.Parse(id))!;
        if (march.Leg == Leg.Staying)
        {
            march.Kind.TimeUp(march);
        }
        else if (march.Leg == Leg.Back)
        {
            turn.Marches.Disband(march);
        }
        else
        {
            if (turn.Cells.At(march.Target) is var target && march.Kind.Takes(target))
                march.Kind.Arrive(march, target);
            else
                Reports.Tell(march, "report_gone");
            if (march.Leg == Leg.Out && march.End <= turn.Now)
                turn.Marches.SendHome(march);
        }
    }

    private void Aim(March march, MarchKind kind, Cell target)
    {
        var route = Routes.Between(turn, march.Lord.Place, target.Place);
        var holder = turn.Lords.Find(target.Owner);
        march.Data.Merge(new JsonObject
        {
            ["type"] = (int)kind.Type, ["kind"] = kind.GetType().Name, ["route"] = string.Join(' ', route),
            ["victim"] = target.Owner, ["seconds"] = Seconds(march, kind, route, target),
            ["queue"] = new JsonObject
            {
                ["mapTp"] = (int)target.Kind, ["mapInfoId"] = CellViews.IdOf(target), ["lv"] = target.Data.Int("lv"),
                ["name"] = holder?.Name ?? "", ["buildId"] = target.Data.Text("info.buildId"),
            },
        });
    }

    private int Seconds(March march, MarchKind kind, List<Place> route, Cell target)
    {
        var lord = march.Lord;
        var rules = turn.Tables["kelda_rule"];
        var pace = kind.PaceTo(target);
        var speed = pace.Speed != null
            ? rules.Int(pace.Speed)
            : march.Army.Soldiers.Max(soldiers => lord.SoldierRow(soldiers.Id).Int("speed"));
        var buff = pace.Buff == null ? 0 : lord.Single(pace.Buff);
        if (pace == MarchPace.Attack && lord.PermanentBuff("10_u_spd_march") is > 0 and var atHome
            && lord.IsAtHomeIn(route[^1]))
            buff += (float)atHome;
        return MarchRule.Seconds(Routes.Length(route), speed, buff, rules.Int(pace.Least));
    }

    /// <param name="behind">Seconds of the leg that count as done.</param>
    private void Begin(March march, Leg leg, long seconds, long behind = 0)
    {
        (march.Data["leg"], march.Data["start"], march.Data["end"]) =
            ((int)leg, turn.Now - behind, seconds > 0 ? turn.Now + seconds : 0);
        if (seconds > 0)
            turn.Agenda.Set(nameof(EndLeg), march.Id, march.End);
        else
            turn.Agenda.Cancel(nameof(EndLeg), march.Id);
        march.Save();
    }
}
