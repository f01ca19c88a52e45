namespace Movra.Server;

internal sealed class userMgr : GameAction
{
    /// <summary>
    /// Returns the user for a channel's login token. The channel isn't asked, so the same token always means the same
    /// user.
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
