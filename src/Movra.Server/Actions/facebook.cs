using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Invitations through the social network. One counts when the friend, bound to a lord of his own, has followed it.
/// </summary>
internal sealed class @facebook : GameAction
{
    /// <summary>The lords who came by a player's invitations.</summary>
    public const string Joined = "social_net.joined";

    private const string Kind = "FB", Invited = "social_net.invited", Inviter = "social_net.inviter",
        Taken = "social_net.taken";
    private const int MostInvited = 500;

    /// <summary>The numbers of friends that are rewarded.</summary>
    private JsonObject Targets => Tables["payment_friend_invite"].Tree("1")!;

    private int Friends => Player.Own.At(Joined).Members().Count();

    private bool IsBound =>
        Rows.First("SELECT 1 FROM identities WHERE player = @0 AND kind = @1", Player.Id, Kind) != null;

    public void getFacebook() => Reply["fb_info"] = new JsonObject
    {
        ["is_bind"] = IsBound, ["cur_pro"] = Friends, ["all_pro"] = Targets.Max(target => target.Value.Int("num")),
    };

    public void facebookBind() => UserAction.Bind(Player, Form.Id("id"), Kind, null, Form.Text("name"));

    /// <summary>Who has been invited already.</summary>
    public void initInviteFriends() => Reply["invited"] = Player.Own.Need(Invited).DeepClone();

    public void facebookInvite()
    {
        var invited = Player.Own.Need(Invited);
        if (!IsBound || Form.Tree("to") is not JsonArray friends || invited.Count + friends.Count > MostInvited)
            throw Refusal.Impossible();
        foreach (var friend in friends)
            invited[ActionForm.CheckId($"{friend}")] = 1;
    }

    /// <summary>A request that counts for nobody is no error: the client deletes it all the same.</summary>
    public void checkIsInRequest()
    {
        var inviter = Turn.FindPlayer(LordOf(Form.Id("from_id")));
        var self = Form.Id("to_id");
        if (inviter == null || inviter == Player || LordOf(self) != Player.Id || Player.Own.Number(Inviter) != 0
            || inviter.Own.Number($"{Invited}.{self}") == 0)
            return;
        Player.Own.Set(Inviter, inviter.Id);
        inviter.Own.Need(Joined)[$"{Player.Id}"] = 1;
    }

    public void takeTargetReward()
    {
        var id = Form.Id("id");
        if (Targets[id] is not { } target || Friends < target.Int("num") || Player.Own.Number($"{Taken}.{id}") != 0)
            throw Refusal.Impossible();
        Player.Own.Set($"{Taken}.{id}", 1);
        foreach (var (_, goods) in target["reward"].Members())
            Player.Gain(goods);
    }

    private long LordOf(string user) =>
        Rows.Value<long>("SELECT player FROM identities WHERE uid = @0 AND kind = @1", Accounts.KeyOf(user), Kind);
}
