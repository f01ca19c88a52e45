namespace Movra.Server;

/// <summary>An army that takes the place of a wonder's garrison, which goes home.</summary>
internal sealed class LeadWonderMarch : GuardWonderMarch
{
    public override MarchType Type => MarchType.Defend;

    protected override bool Leads => true;
}
