namespace Movra.Server;

/// <summary>
/// A march whose lord takes the lead in his alliance's wonder. Armies there that set out before his are sent home;
/// later ones have come to help him.
/// </summary>
internal sealed class LeadWonderMarch : GuardWonderMarch
{
    public override MarchType Type => MarchType.Defend;

    protected override bool TakesCommand => true;
}
