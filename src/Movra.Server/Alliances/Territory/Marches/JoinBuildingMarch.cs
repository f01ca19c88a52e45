namespace Movra.Server;

/// <summary>A march that joins the armies at a building, which may include its lord's own.</summary>
internal sealed class JoinBuildingMarch : SiteMarch
{
    public override MarchType Type => MarchType.JoinBuilding;
}
