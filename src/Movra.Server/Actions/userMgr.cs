namespace Movra.Server;

internal sealed class userMgr : GameAction
{
    /// <summary>
    /// Returns a user id for the login token of another platform. The token isn't checked with that platform; the id is
    /// a hash of the token, so the same token always gives the same user.
    /// </summary>
    [Anonymous]
    public void getUserID()
    {
        var (channel, token) = (Form.Id("login_platform_id"), Form.Text("token"));
        if (channel.Length == 0 || token.Length == 0)
            throw new RefusalException("s_account_login_failed");
        Reply["uid"] = Accounts.HashIdentity($"{channel} {token}");
        Reply["username"] = channel;
    }
}
