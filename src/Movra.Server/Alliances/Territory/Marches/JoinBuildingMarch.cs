namespace Movra.Server;

/// <summary>Joins those at a building, or its lord's own troops there.</summary>
internal sealed class JoinBuildingMarch : SiteMarch
{
    public override MarchType Type => MarchType.JoinBuilding;
}
