using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A march that holds a cell alone, and drives off a stranger who is there first.</summary>
internal abstract class HoldingMarch : MarchKind
{
    public override Warning Warning => Warning.Attack;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (target.Owner == 0)
            return;
        if (march.Lord.IsFriendOf(target.Owner))
            throw new Refusal("msg_ally_there");
        if (IsAtPeace(march.Turn, target))
            throw new Refusal("msg_target_protected");
        march.Lord.MakeWar();
    }

    public override void Arrive(March march, Cell target)
    {
        if (march.Turn.Marches.StayingAt(target.Place) is [var holder, ..])
        {
            // Whoever came in between wasn't meant to be attacked.
            if (holder.Owner != march.Victim || march.Lord.IsFriendOf(holder.Owner) || IsAtPeace(march.Turn, target))
            {
                Reports.Tell(march, "report_taken");
                return;
            }
            var battle = FieldBattle.Fight(march.Turn, target.Place, [Force.Of(march)], [Force.Of(holder)]);
            Reports.Tell(battle);
            if (!battle.IsWon)
            {
                Weakened(holder);
                return;
            }
            march.Turn.Marches.SendHome(holder);
        }
        if (march.Turn.Cells.At(target.Place) is var left && Takes(left))
            Hold(march, left);
    }

    protected abstract void Hold(March march, Cell cell);

    /// <summary>It has kept its cell, with fewer soldiers.</summary>
    protected virtual void Weakened(March march)
    {
    }

    private static bool IsAtPeace(Turn turn, Cell target) => new Protection(turn.PlayerOf(target.Owner)).IsAtPeace;
}
