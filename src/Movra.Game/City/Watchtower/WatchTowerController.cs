namespace Movra.Game;

/// <summary>
/// Keeps the log of the marches that are on their way to the player, and decides whether he has to be warned.
/// </summary>
public class WatchTowerController : XActorBehaviour
{
    public const string StatusChange = "WatchTowerStatusChange";

    private const string LogPath = "ArmyInfoLog.log";

    private readonly HashSet<string> m_ignoreAttackAlertMarchIds = [];

    /// <summary>The kinds of marches that the watchtower reports.</summary>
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

    /// <summary>Returns the log entry of a march, or null if there is none.</summary>
    public static JsonTree? GetArmyInfoLogByMarchId(string marchId) => marchId.Length == 0 ? null
        : GlobalManager.main_actor!.GetPropController().GetSubJsonTreeList(LogPath)
            .Find(march => march.GetString("marching_id") == marchId);

    public static int GetMarchRemainSeconds(int arrivalTime) => arrivalTime - TimeMgr.instance.GetTimeStamp();

    /// <summary>Whether the march of a log entry hasn't arrived yet.</summary>
    public static bool IsComing(JsonTree march) => GetMarchRemainSeconds(march.GetInt("offensive.end_time")) >= 1;

    public static bool IsNeedAlertType(WatchTowerType type) =>
        type is WatchTowerType.SCOUT or WatchTowerType.BE_ATK or WatchTowerType.HELP or WatchTowerType.TRANSPORT or WatchTowerType.GARRISON;

    /// <summary>Requests the log of the marches that are on their way to the player.</summary>
    public void GetArmyInfoLog(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("AttackAction.getArmyInfoLog", new JsonTree(), (_, _, _, reply) =>
        {
            Store.SetSubJsonTree("ArmyInfoLog", reply);
            cb?.Invoke(reply);
        });

    /// <summary>Whether any march is on its way that requires an alert and isn't ignored by the player.</summary>
    /// <param name="isAtk">Whether at least one of these marches is hostile.</param>
    public bool NeedAlert(out bool isAtk)
    {
        var alertTypes = Store.GetSubJsonTreeList(LogPath)
            .Where(march => IsComing(march) && !IsIgnoreAttackAlert(march.GetString("marching_id")))
            .Select(static march => (WatchTowerType)march.GetInt("type")).Where(IsNeedAlertType).ToList();
        isAtk = alertTypes.Exists(static type => type is WatchTowerType.SCOUT or WatchTowerType.BE_ATK);
        return alertTypes.Count > 0;
    }

    public bool IsIgnoreAttackAlert(string id) => m_ignoreAttackAlertMarchIds.Contains(id);

    public void AddIgnoreAttackAlert(string id) => AddAllIgnore([id]);

    public void RemoveIgnoreAttackAlert(string id) => RemoveAllIgnore([id]);

    public void AddAllIgnore(List<string> marchIds) => ChangeIgnored(marchIds, m_ignoreAttackAlertMarchIds.Add);

    public void RemoveAllIgnore(List<string> marchIds) => ChangeIgnored(marchIds, m_ignoreAttackAlertMarchIds.Remove);

    public int GetWatchTowerLevel() => Object.GetZubCityController().GetBuildLv(EnumBuildName.Watchtower);

    protected override void OnStart()
    {
        base.OnStart();
        Object.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYNC_WATCH_TOWER, this, OnMarchChanged);
        Object.GetEventController().SetEventListener(ZubBridge.ResyncedAfterLoss, this,
            _ => ZubBridge.WithBackgroundRequests(() => GetArmyInfoLog(null)));
        StartArrivalTimer();
        Store.SetPropertyChangeEventListener("ArmyInfoLog", this, _ =>
        {
            StartArrivalTimer();
            NotifyStatusChange();
        });
    }

    private static void NotifyStatusChange() => UIMgr.instance.eventService.FireEvent(StatusChange, JsonTree.Empty);

    private static void ChangeIgnored(List<string> marchIds, Predicate<string> change)
    {
        if (marchIds.FindAll(change).Count > 0)
            NotifyStatusChange();
    }

    /// <summary>Starts a timer that removes the next march from the log when it arrives.</summary>
    private void StartArrivalTimer()
    {
        if (Store.GetSubJsonTreeList(LogPath).FindAll(IsComing) is { Count: > 0 } marches)
        {
            TimerMgr.instance.SetEndTimeTimer(this, "AttackAlertTimer",
                marches.Min(static march => march.GetInt("offensive.end_time")),
                () => Store.SetSubJsonTreeList(LogPath, Store.GetSubJsonTreeList(LogPath).FindAll(IsComing)));
        }
    }

    private void OnMarchChanged(XEvent e)
    {
        var (id, end) = (e.ps.GetString("marchId"), e.ps.GetInt("time"));
        if (id.Length == 0)
            return;
        var logEntry = GetArmyInfoLogByMarchId(id);
        logEntry?.SetInt("type", e.ps.GetInt("type"));
        logEntry?.SetInt("offensive.end_time", end);
        if (logEntry is null && GetMarchRemainSeconds(end) > 0)
            ZubBridge.WithBackgroundRequests(() => GetArmyInfoLog(null));
        else
            Store.SetSubJsonTreeList(LogPath, Store.GetSubJsonTreeList(LogPath).FindAll(IsComing));
        if (Object.GetWorldController().MassDicContainsMarchId(id))
            Object.FireEvent("update_rally_num", null);
    }
}
