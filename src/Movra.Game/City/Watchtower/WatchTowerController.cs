namespace Movra.Game;

/// <summary>Keeps the log of the marches that come towards the player, and tells when he is to be warned.</summary>
public class WatchTowerController : XActorBehaviour
{
    public const string StatusChange = "WatchTowerStatusChange";

    private const string LogPath = "ArmyInfoLog.log";

    private readonly HashSet<string> m_ignoreAttackAlertMarchIds = [];

    public enum WatchTowerType
    {
        NONE = 0,
        SCOUT = 1,
        BE_ATK = 2,
        MASS = 3,
        HELP = 4,
        TRANSPORT = 5,
        GARRISON = 6,
        COLLECT = 7,
    }

    private PropController Store => Object.GetPropController();

    /// <summary>What the tower knows of a march, or null.</summary>
    public static JsonTree? GetArmyInfoLogByMarchId(string marchId) => marchId.Length == 0 ? null
        : GlobalManager.main_actor!.GetPropController().GetSubJsonTreeList(LogPath)
            .Find(march => march.GetString("marching_id") == marchId);

    public static int GetMarchRemainSeconds(int time) => time - TimeMgr.instance.GetTimeStamp();

    /// <summary>Whether an entry of the log is still on its way.</summary>
    public static bool IsComing(JsonTree march) => GetMarchRemainSeconds(march.GetInt("offensive.end_time")) >= 1;

    public static bool IsNeedAlertType(WatchTowerType type) =>
        type is WatchTowerType.SCOUT or WatchTowerType.BE_ATK or WatchTowerType.HELP or WatchTowerType.TRANSPORT or WatchTowerType.GARRISON;

    /// <summary>Asks who marches towards the player.</summary>
    public void GetArmyInfoLog(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("AttackAction.getArmyInfoLog", new JsonTree(), (_, _, _, reply) =>
        {
            Store.SetSubJsonTree("ArmyInfoLog", reply);
            cb?.Invoke(reply);
        });

    /// <summary>Whether anybody is on the way whom the player doesn't ignore.</summary>
    /// <param name="isAtk">One of them means harm.</param>
    public bool NeedAlert(out bool isAtk)
    {
        var coming = Store.GetSubJsonTreeList(LogPath)
            .Where(march => IsComing(march) && !IsIgnoreAttackAlert(march.GetString("marching_id")))
            .Select(static march => (WatchTowerType)march.GetInt("type")).Where(IsNeedAlertType).ToList();
        isAtk = coming.Exists(static type => type is WatchTowerType.SCOUT or WatchTowerType.BE_ATK);
        return coming.Count > 0;
    }

    public bool IsIgnoreAttackAlert(string id) => m_ignoreAttackAlertMarchIds.Contains(id);

    public void AddIgnoreAttackAlert(string id) => AddAllIgnore([id]);

    public void RemoveIgnoreAttackAlert(string id) => RemoveAllIgnore([id]);

    public void AddAllIgnore(List<string> ids) => EditIgnored(ids, m_ignoreAttackAlertMarchIds.Add);

    public void RemoveAllIgnore(List<string> ids) => EditIgnored(ids, m_ignoreAttackAlertMarchIds.Remove);

    public int GetWatchTowerLevel() => Object.GetZubCityController().GetBuildLv(EnumBuildName.Watchtower);

    protected override void OnStart()
    {
        base.OnStart();
        Object.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYNC_WATCH_TOWER, this, OnMarchChanged);
        ArmTimer();
        Store.SetPropertyChangeEventListener("ArmyInfoLog", this, _ =>
        {
            ArmTimer();
            TellChange();
        });
    }

    private static void TellChange() => UIMgr.instance.eventService.FireEvent(StatusChange, JsonTree.Empty);

    private static void EditIgnored(List<string> ids, Predicate<string> changes)
    {
        if (ids.FindAll(changes).Count > 0)
            TellChange();
    }

    /// <summary>The next march to arrive leaves the log when it does.</summary>
    private void ArmTimer()
    {
        if (Store.GetSubJsonTreeList(LogPath).FindAll(IsComing) is { Count: > 0 } coming)
        {
            TimerMgr.instance.SetEndTimeTimer(this, "AttackAlertTimer",
                coming.Min(static march => march.GetInt("offensive.end_time")),
                () => Store.SetSubJsonTreeList(LogPath, Store.GetSubJsonTreeList(LogPath).FindAll(IsComing)));
        }
    }

    private void OnMarchChanged(XEvent e)
    {
        var (id, end) = (e.ps.GetString("marchId"), e.ps.GetInt("time"));
        if (id.Length == 0)
            return;
        var known = GetArmyInfoLogByMarchId(id);
        known?.SetInt("type", e.ps.GetInt("type"));
        known?.SetInt("offensive.end_time", end);
        if (known is null && GetMarchRemainSeconds(end) > 0)
            ZubBridge.WithBackgroundRequests(() => GetArmyInfoLog(null));
        else
            Store.SetSubJsonTreeList(LogPath, Store.GetSubJsonTreeList(LogPath).FindAll(IsComing));
        if (Object.GetWorldController().MassDicContainsMarchId(id))
            Object.FireEvent("update_rally_num", null);
    }
}
