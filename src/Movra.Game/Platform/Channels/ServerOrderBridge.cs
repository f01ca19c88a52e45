namespace Movra.Game;

/// <summary>
/// Base class of the channels for which the game server creates the orders. The data in the service's replies is
/// ignored, so it can't change an order.
/// </summary>
public abstract class ServerOrderBridge : PelmoSdkBridge
{
    protected override bool HasExitDialog => false;

    [Callable]
    public override void onPaySuccess(string msg) => base.onPaySuccess("{}");

    [Callable]
    public override void onPayFail(string msg) => base.onPayFail("{}");
}
