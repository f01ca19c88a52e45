namespace Movra.Game;

/// <summary>
/// Handles the server's notifications that the wall is on fire or the city has been moved, and the compensation that
/// the player can claim.
/// </summary>
public class CompensationController : XActorBehaviour
{
    private const string StatePath = "compensate_reward_fn";
    private const string FireWarningPath = "wall_fire_tips";
    private const int FireSeconds = 60;

    private enum Notice
    {
        WallOnFire = 1,
        CompensationAvailable = 2,
        CityMoved = 3,
    }

    private bool m_wasShown;

    [NotInTemplate]
    public bool isHaveCompensation
    {
        get => Store.GetInt(StatePath) == 1;
        set => Store.SetInt(StatePath, value ? 1 : 2);
    }

    private PropController Store => Object.GetPropController();

    /// <summary>Calls a function whenever a compensation becomes available or has been claimed.</summary>
    public void RegisterCompensation(Component owner, CsCallbackFunc cb) =>
        Store.SetPropertyChangeEventListener(StatePath, owner, cb);

    public void RequestCompensationView(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("FeedAction.viewCompensateReward", new JsonTree(),
            (_, _, _, reply) => cb?.Invoke(reply));

    public void RequestCompensationTake(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("FeedAction.getCompensateReward", new JsonTree(), (_, _, _, reply) =>
        {
            isHaveCompensation = false;
            cb?.Invoke(reply);
        });

    /// <summary>Shows an unclaimed compensation, unless the player has already seen it since the login.</summary>
    public void ShowUnclaimed()
    {
        if (!isHaveCompensation || m_wasShown)
            return;
        m_wasShown = true;
        UICompensation.ShowUnclaimed(inQueue: true);
    }

    /// <summary>Starts a timer that hides the wall's fire warning after a minute.</summary>
    public void SetFireTimer()
    {
        if (Store.GetInt(FireWarningPath) == 1)
        {
            TimerMgr.instance.SetEndTimeTimer(
                this, FireWarningPath, TimeMgr.instance.GetTimeStamp() + FireSeconds, () =>
                    Store.SetInt(FireWarningPath, 0));
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!isHaveCompensation)
            isHaveCompensation = false;
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(
            ZubMsgNo.ACK_SYS_CITY_BROKEN_ID, this,
            e => ZubBridge.WithBackgroundRequests(() => OnNotice(e)));
    }

    private void OnNotice(XEvent e)
    {
        var city = Object.GetZubCityController();
        switch ((Notice)e.ps.GetInt("msg"))
        {
            case Notice.WallOnFire:
                city.WallView(_ =>
                {
                    Store.SetInt("wall_data.fire_tips", 1, fireEvent: false);
                    if (UIMgr.instance.IsUIActive(UIZhuCheng.Screen))
                        city.ShowWallNotices();
                });
                Store.SetInt(FireWarningPath, 1);
                SetFireTimer();
                break;
            case Notice.CompensationAvailable:
                (isHaveCompensation, m_wasShown) = (true, false);
                if (UIMgr.instance.GetUI("UIMainUI")?.ActiveInHierarchy == true && !UIMain.inWorld)
                    ShowUnclaimed();
                break;
            case Notice.CityMoved:
                city.WallView(_ => ShowRelocation());
                break;
        }
    }

    private void ShowRelocation()
    {
        var canShowNow = UIMgr.instance.IsUIActive("WorldMapUI") || UIMgr.instance.IsUIActive("MainCityUI")
            || UIMgr.instance.IsUIActive(UIZhuCheng.Screen);
        if (canShowNow)
            UIMessageBox.ShowInQueue("relocate_tips_1");
        Store.SetInt("wall_data.rand_city_tips", canShowNow ? 0 : 1, fireEvent: false);
    }
}
