namespace Movra.Server;

/// <summary>
/// A march that joins the armies at a building. If its lord already has an army there, the two merge.
/// </summary>
internal sealed class JoinBuildingMarch : SiteMarch
{
    public override MarchType Type => MarchType.JoinBuilding;
}
