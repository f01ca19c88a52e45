namespace Movra.Server;

/// <summary>An army whose lord takes over the lead of a wonder's garrison.</summary>
internal sealed class LeadWonderMarch : GuardWonderMarch
{
    public override MarchType Type => MarchType.Defend;

    protected override bool Leads => true;
}
