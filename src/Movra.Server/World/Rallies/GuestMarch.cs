using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An army that stays in an ally's castle and defends it: whose wars he shares.</summary>
internal abstract class GuestMarch : MarchKind
{
    private const int SeededShare = 4;

    public override bool IsShared => true;

    public override bool Takes(Cell target) => target.Kind == CellKind.Castle;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (target.Owner == march.Owner || !march.Lord.IsFriendOf(target.Owner))
            throw new Refusal("msg_not_ally");
        var host = march.Turn.PlayerOf(target.Owner);
        CheckRoom(march, host);
        if (!new Protection(host).IsAtPeace)
            new Protection(march.Lord).EndPeace();
        new WarFever(march.Lord).Catch();
    }

    public override void Arrive(March march, Cell target)
    {
        var marches = march.Turn.Marches;
        if (target.Owner != march.Victim || !march.Lord.IsFriendOf(target.Owner))
        {
            Reports.Tell(march, "report_gone");
            return;
        }
        Reports.Send(
            march.Turn, target.Owner, "report_reinforced", target.Place, march.Lord.Name, more: [march.Army.Size]);
        if (marches.StayingAt(target.Place)
            .Find(other => other.Owner == march.Owner && other.Type == Type) is { } earlier)
            marches.Merge(march, earlier);
        else
            marches.Stay(march);
    }

    protected abstract void CheckRoom(March march, Player host);

    /// <summary>Once a day a seeded ally sends some to a player who has none.</summary>
    protected static bool SendAlly(Player host, MarchType type, int heroes = 0)
    {
        var turn = host.Turn;
        var (embassy, sent) = (new Embassy(host), $"guests_{(int)type}");
        if (!host.HasAlliance || embassy.Guests(type).Count > 0 || host.Own.Text(sent) == host.Today
            || Habits.Somebody(turn, "alliance = @0 AND kingdom = @1", host.AllianceId,
                host.Place.Kingdom) is not { } somebody)
            return false;
        var ally = turn.PlayerOf(somebody.Id);
        if (turn.Marches.Obstacle(ally, type, turn.Cells.At(host.Place)) != null
            || Army.Spare(ally, embassy.Limit / SeededShare) is not { Size: > 0 } army)
            return false;
        var leaders = ally.Heroes.Where(static hero => hero.Record.Int("march") == 0).Take(heroes);
        host.Own[sent] = host.Today;
        turn.Marches.Send(ally, type, host.Place, army with { Heroes = [.. leaders.Select(static hero => hero.Id)] });
        return true;
    }
}
