namespace Movra.Game;

/// <summary>
/// A channel that signs in with a token, for which the game server looks up the player. Payments use an order that the
/// game server creates.
/// </summary>
public sealed class X7sySDKBridge : ServerOrderBridge
{
    private const string Platform = "x7sy";

    public static X7sySDKBridge instance => GetOrCreate<X7sySDKBridge>();

    private static string Channel => ResourceManager.clientConfig.GetString("channel");

    public override string GetLoginPlatformName() => Platform;

    [Callable]
    public override void onLoginSuccess(string msg)
    {
        var token = ParseReply(msg).GetString("token");
        var form = JsonTree.Create("token", token, "login_platform_id", Platform, "channel", Channel);
        GlobalManager.requestMgr.Request("/userMgr/getUserID", form, (_, _, _, user) =>
        {
            (isLogin, playerUID) = (true, user.GetString("uid"));
            ReportSignedIn(JsonTree.Create(
                "userID", playerUID, "token", token, "login_platform_id", Platform,
                "user_name", user.GetString("username")));
        });
    }

    protected override void CompleteOrder(JsonTree order)
    {
        base.CompleteOrder(order);
        (order["nation_name"], order["channel"]) = (Lord!.nation_name, Channel);
    }

    protected override void Purchase(JsonTree order) => PayController.CreateEmptyOrder(order, Platform, pay);
}
