namespace Movra.Server;

/// <summary>A march whose lord takes command in a building that his alliance holds.</summary>
internal sealed class DefendSiteMarch : SiteMarch
{
    public override MarchType Type => MarchType.Defend;
}
