namespace Movra.Server;

internal sealed class WallFeature : Feature
{
    public override void OnConnected(Player player) => new Wall(player).NotifyMissed();
}
