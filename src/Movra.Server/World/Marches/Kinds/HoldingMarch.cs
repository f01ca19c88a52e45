using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A march that occupies a cell with a single army. It attacks another lord's army that is already there, unless that
/// lord is an ally.
/// </summary>
internal abstract class HoldingMarch : MarchHandler
{
    public override MarchAlert Alert => MarchAlert.Attack;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (target.OwnerId == 0)
            return;
        if (march.Lord.IsAllyOf(target.OwnerId))
            throw new RefusalException("msg_ally_there");
        if (IsAtPeace(march.Tx, target))
            throw new RefusalException("msg_target_protected");
        march.Lord.MakeWar();
    }

    public override void OnArrived(March march, Cell target)
    {
        if (march.Tx.Marches.StayingAt(target.Place) is [var holder, ..])
        {
            // Doesn't attack a lord who arrived after this army set out, has become an ally or is at peace.
            if (holder.OwnerId != march.TargetLordId || march.Lord.IsAllyOf(holder.OwnerId)
                || IsAtPeace(march.Tx, target))
            {
                Reports.Notify(march, "report_taken");
                return;
            }
            var battle = FieldBattle.Fight(march.Tx, target.Place, [Force.Of(march)], [Force.Of(holder)]);
            Reports.Notify(battle);
            if (!battle.IsWon)
            {
                OnWeakened(holder);
                return;
            }
            march.Tx.Marches.SendHome(holder);
        }
        if (march.Tx.Cells.At(target.Place) is var currentCell && CanTarget(currentCell))
            Occupy(march, currentCell);
    }

    protected abstract void Occupy(March march, Cell cell);

    /// <summary>Called when the army has defended its cell but lost soldiers.</summary>
    protected virtual void OnWeakened(March march)
    {
    }

    private static bool IsAtPeace(Transaction tx, Cell target) =>
        new Protection(tx.GetPlayer(target.OwnerId)).IsAtPeace;
}
