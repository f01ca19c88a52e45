namespace Movra.Game;

/// <summary>
/// Manages the player's linked Facebook account and his invitations. Only regions that use this feature add the
/// component to the main actor.
/// </summary>
public class FacebookController : XActorBehaviour
{
    public JsonTree FB_Info { get; private set; } = new();

    public bool FB_IsBind { get; private set; }

    /// <summary>The progress of the invitations. <see cref="FB_AllPro"/> is the goal.</summary>
    public int FB_CurPro { get; private set; }

    public int FB_AllPro { get; private set; }

    public static void FacebookBind(JsonTree msg, StdCallbackFunc? callback) => Request("facebookBind", msg, callback);

    public static void InitInviteFriends(JsonTree msg, StdCallbackFunc? callback) =>
        Request("initInviteFriends", msg, callback);

    public static void FacebookInvite(JsonTree msg, StdCallbackFunc? callback) =>
        Request("facebookInvite", msg, callback);

    public static void TakeTargetReward(JsonTree msg, StdCallbackFunc? callback) =>
        Request("takeTargetReward", msg, callback);

    /// <summary>
    /// Reports each pending Facebook request to the game server, and deletes the request once the server has replied.
    /// </summary>
    public static void CheckIsInRequest() => SocialFacebookPelmo.GetFBUserAllRequest(static pending =>
    {
        foreach (var request in pending.GetSubJsonTreeList("data"))
        {
            var id = request.GetString("id");
            Request(
                "checkIsInRequest",
                JsonTree.Create("from_id", request.GetString("from.id"), "to_id", request.GetString("to.id")),
                () => SocialFacebookPelmo.DeleteFBUserAllRequest(id, _ => Log.Info("delete_request_success:" + id)));
        }
    });

    public static List<ID_Count> GetMailReward(string mailID) =>
        [.. (ConfigManager.GetConfig("mail_template", mailID)?.GetStringList("item_list") ?? []).Chunk(2)
            .Select(pair => new ID_Count(pair[0], int.Parse(pair[^1], CultureInfo.InvariantCulture)))];

    public static int GetCountByLevel(List<JsonTree> list, int min_level, int max_level) =>
        list.Count(friend => friend.GetInt("level") is var level && level >= min_level && level <= max_level);

    public void GetFacebookInfo(JsonTree msg, StdCallbackFunc? callback) =>
        GlobalManager.requestMgr.Request("/facebook/getFacebook", msg, (_, _, _, reply) =>
        {
            FB_Info = reply.GetSubJsonTree("fb_info") ?? new JsonTree();
            if (!FB_Info.IsEmpty)
            {
                (FB_IsBind, FB_CurPro, FB_AllPro) =
                    (FB_Info.GetBool("is_bind"), FB_Info.GetInt("cur_pro"), FB_Info.GetInt("all_pro"));
            }
            callback?.Invoke();
        }, showLoading: false);

    protected override void OnStart()
    {
        base.OnStart();
        if (!ResourceManager.serverConfig.GetBool("support_facebook_invite"))
            return;
        CheckIsInRequest();
        GetFacebookInfo(new JsonTree(), null);
    }

    private static void Request(string action, JsonTree msg, StdCallbackFunc? callback) =>
        GlobalManager.requestMgr.Request("/facebook/" + action, msg, (_, _, _, _) => callback?.Invoke());
}
