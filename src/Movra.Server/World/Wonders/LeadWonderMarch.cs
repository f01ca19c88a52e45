namespace Movra.Server;

/// <summary>An army that replaces the garrison of its alliance's wonder, which goes home.</summary>
internal sealed class LeadWonderMarch : GuardWonderMarch
{
    public override MarchType Type => MarchType.Defend;

    protected override bool Leads => true;
}
