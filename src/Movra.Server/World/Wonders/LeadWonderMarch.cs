namespace Movra.Server;

/// <summary>A march that takes over its alliance's wonder and sends the previous garrison home.</summary>
internal sealed class LeadWonderMarch : GuardWonderMarch
{
    public override MarchType Type => MarchType.Defend;

    protected override bool TakesCommand => true;
}
