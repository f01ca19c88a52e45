namespace Movra.Server;

/// <summary>Takes the place of all who are in a building.</summary>
internal sealed class DefendSiteMarch : SiteMarch
{
    public override MarchType Type => MarchType.Defend;
}
