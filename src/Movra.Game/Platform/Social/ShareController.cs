namespace Movra.Game;

/// <summary>
/// Loads the state of the two invitation campaigns. Only regions that use this feature add the component to the main
/// actor.
/// </summary>
public class ShareController : XActorBehaviour
{
    public const string Luxury_Code_Type = "6001", Nobility_Code_Type = "6002";

    private const int FirstLevel = 18, LastLevel = 78, LevelStep = 10, FirstMailId = 13201;

    public static JsonTree? Mail_Template => ConfigManager.GetConfig("mail_template");

    public JsonTree LuxuryInifo { get; private set; } = new();

    public JsonTree NobilityInfo { get; private set; } = new();

    /// <summary>
    /// Returns the items in the mail about a friend who has reached a level. The list is empty if there is no mail for
    /// that level.
    /// </summary>
    public static List<ID_Count> GetMailReward(int level) =>
        level is >= FirstLevel and <= LastLevel && (level - FirstLevel) % LevelStep == 0
        ? FacebookController.GetMailReward($"{FirstMailId + (level - FirstLevel) / LevelStep}")
        : [];

    public void GetLuxuryInfo(JsonTree msg, StdCallbackFunc? callback) =>
        Request("getLuxuryInviteInfo", msg, info => LuxuryInifo = info, callback);

    public void GetNobilityInfo(JsonTree msg, StdCallbackFunc? callback) =>
        Request("getNobilityInviteInfo", msg, info => NobilityInfo = info, callback);

    private static void Request(string action, JsonTree msg, Action<JsonTree> setInfo, StdCallbackFunc? callback) =>
        GlobalManager.requestMgr.Request("/share/" + action, msg, (_, _, _, reply) =>
        {
            setInfo(reply.GetSubJsonTree("info") ?? new JsonTree());
            callback?.Invoke();
        });
}
