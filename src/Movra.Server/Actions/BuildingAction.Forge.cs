namespace Movra.Server;

internal sealed partial class BuildingAction
{
    public void forgingView() => Reply.Merge(new Armoury(Player).ForgeBuilding);
}
