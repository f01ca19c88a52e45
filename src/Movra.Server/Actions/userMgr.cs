namespace Movra.Server;

internal sealed class userMgr : GameAction
{
    /// <summary>
    /// Who a channel's token stands for. No channel is asked here: whoever brings the same token is the same user.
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
