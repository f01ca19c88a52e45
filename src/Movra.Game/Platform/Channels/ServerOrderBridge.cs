namespace Movra.Game;

/// <summary>
/// Base of the channels whose orders the game server makes. They leave an order as it is, whatever the service answers.
/// </summary>
public abstract class ServerOrderBridge : PelmoSdkBridge
{
    protected override bool HasExitDialog => false;

    [Callable]
    public override void onPaySuccess(string msg) => base.onPaySuccess("{}");

    [Callable]
    public override void onPayFail(string msg) => base.onPayFail("{}");
}
