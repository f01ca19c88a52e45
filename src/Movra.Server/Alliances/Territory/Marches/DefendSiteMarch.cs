namespace Movra.Server;

/// <summary>A march that replaces all armies in a building that its alliance holds.</summary>
internal sealed class DefendSiteMarch : SiteMarch
{
    public override MarchType Type => MarchType.Defend;
}
