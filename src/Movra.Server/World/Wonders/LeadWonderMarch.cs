namespace Movra.Server;

/// <summary>A march whose lord takes command in his alliance's wonder.</summary>
internal sealed class LeadWonderMarch : GuardWonderMarch
{
    public override MarchType Type => MarchType.Defend;

    protected override bool TakesCommand => true;
}
