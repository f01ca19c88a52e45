using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Invitations through the social network. An invitation counts once the friend has followed it and has linked his
/// network account to his own lord.
/// </summary>
internal sealed class @facebook : GameAction
{
    /// <summary>
    /// The path, in the inviting player's data, of the list of lords who joined through his invitations.
    /// </summary>
    public const string Joined = "social_net.joined";

    private const string IdentityKind = "FB", Invited = "social_net.invited", Inviter = "social_net.inviter",
        ClaimedRewards = "social_net.taken";
    private const int MaxInvited = 500;

    /// <summary>The rewards for certain numbers of friends who have joined.</summary>
    private JsonObject Targets => Tables["payment_friend_invite"].Tree("1")!;

    private int JoinedFriends => Player.ServerData.At(Joined).Members().Count();

    private bool IsBound =>
        Sql.First("SELECT 1 FROM identities WHERE player = @0 AND kind = @1", Player.Id, IdentityKind) != null;

    public void getFacebook() => Reply["fb_info"] = new JsonObject
    {
        ["is_bind"] = IsBound, ["cur_pro"] = JoinedFriends,
        ["all_pro"] = Targets.Max(target => target.Value.Int("num")),
    };

    public void facebookBind() => UserAction.Bind(Player, Form.Id("id"), IdentityKind, null, Form.Text("name"));

    /// <summary>Returns the friends that the player has already invited.</summary>
    public void initInviteFriends() => Reply["invited"] = Player.ServerData.GetOrAdd(Invited).DeepClone();

    public void facebookInvite()
    {
        var invited = Player.ServerData.GetOrAdd(Invited);
        if (!IsBound || Form.Tree("to") is not JsonArray friends || invited.Count + friends.Count > MaxInvited)
            throw RefusalException.Impossible();
        foreach (var friend in friends)
            invited[ActionForm.CheckId($"{friend}")] = 1;
    }

    /// <summary>
    /// Counts the invitation that the player has followed. Ignores an invalid invitation instead of refusing it,
    /// because the client deletes it in any case.
    /// </summary>
    public void checkIsInRequest()
    {
        var inviter = Tx.FindPlayer(LordOf(Form.Id("from_id")));
        var ownUserId = Form.Id("to_id");
        if (inviter == null || inviter == Player || LordOf(ownUserId) != Player.Id
            || Player.ServerData.Long(Inviter) != 0
            || inviter.ServerData.Long($"{Invited}.{ownUserId}") == 0)
            return;
        Player.ServerData.Set(Inviter, inviter.Id);
        inviter.ServerData.GetOrAdd(Joined)[$"{Player.Id}"] = 1;
    }

    public void takeTargetReward()
    {
        var id = Form.Id("id");
        if (Targets[id] is not { } target || JoinedFriends < target.Int("num")
            || Player.ServerData.Long($"{ClaimedRewards}.{id}") != 0)
            throw RefusalException.Impossible();
        Player.ServerData.Set($"{ClaimedRewards}.{id}", 1);
        foreach (var (_, goods) in target["reward"].Members())
            Player.Gain(goods);
    }

    private long LordOf(string user) =>
        Sql.Value<long>("SELECT player FROM identities WHERE uid = @0 AND kind = @1", Accounts.HashIdentity(user),
            IdentityKind);
}
