namespace Movra.Game;

// The badges of the entrances along the bottom.
public partial class XMainUIButtom
{
    public void UpdateRedNum()
    {
        UpdateHeroRedNum();
        UpdateBarrierallRed();
        UpdateMailRedNum();
        UpdateUnionRedNum();
        UpdateMoreRedNum();
    }

    public void UpdateHeroRedNum() => UpdateRedPoint("HERO", "hero");

    /// <summary>
    /// Updates the campaign's badge, which appears once the heroes have collected idle rewards for long enough.
    /// </summary>
    public void UpdateBarrierallRed()
    {
        if (Player is not { } player)
        {
            Log.Error("main_actor == null");
            return;
        }
        if (player.GetComponent<GuaJiController>() is not { } idleRewards)
        {
            Log.Error("GuaJiController == null");
            return;
        }
        var badgeTime = idleRewards.hangUpTime + ConfigManager.Table("kelda_rule").GetInt("limit_time_on");
        guideCtrl?.SetHandleState("BARRIERALL", TimeMgr.instance.GetTimeStamp() >= badgeTime);
        UpdateRedPoint("BARRIERALL", "BARRIERALL");
        TimerMgr.instance.SetEndTimeTimer(this, nameof(UpdateBarrierallRed), badgeTime, UpdateBarrierallRed);
    }

    public void UpdateMailRedNum() => FindEntrance("MAIL")?.ShowRedNum(Player!.Need<ZubEmailController>().mailRedNum);

    public void UpdateUnionRedNum()
    {
        var world = Player!.GetWorldController();
        var hasNews = Player!.Need<ZubEmailController>().unionMailRedNum > 0
            || world.rallyList.Count > 0 || world.beRallyList.Count > 0
            || Player!.GetUnionController().IsShowImpeachVoteRedPoint();
        FindEntrance("UNION")?.ShowRedPoint(hasNews);
    }

    /// <summary>
    /// Updates the badges of "More" and of the bag, which has an entrance of its own and one in that menu.
    /// </summary>
    public void UpdateMoreRedNum()
    {
        UpdateRedPoint("MORE", "MORE");
        UpdateRedPoint("PACK", "MORE.bagView");
    }

    private void UpdateRedPoint(string entrance, string redPointKey)
    {
        if (guideCtrl is { } guide)
            FindEntrance(entrance)?.ShowRedPoint(guide.IsNeedHandle(redPointKey));
    }

    private UIFunctionButton? FindEntrance(string id)
    {
        foreach (var entrance in Entrances)
            if (entrance.Object.Name == id)
                return entrance.Object.GetComponent<UIFunctionButton>();
        return null;
    }

    private void AddListeners()
    {
        var events = Player!.GetEventController();
        events.SetEventListener(CommonEventName.Show_MainUI_Btn_Arrow, this, ShowArrowToTarget);
        events.SetEventListener("update_union_mail_num", this, _ => UpdateUnionRedNum());
        events.SetEventListener("update_rally_num", this, _ => UpdateUnionRedNum());
        events.SetEventListener("update_mail_num", this, _ => UpdateMailRedNum());
        guideCtrl?.SetEventListener("hero", this, _ => UpdateHeroRedNum());
        guideCtrl?.SetEventListener("RedPointOpenState.hero", this, _ => UpdateHeroRedNum());
        guideCtrl?.SetEventListener("MORE", this, _ => UpdateMoreRedNum());
        var store = Player!.GetPropController();
        store.SetPropertyChangeEventListener("dungeonView", this, _ => UpdateBarrierallRed());
        store.SetPropertyChangeEventListener("impeachView", this, _ => UpdateUnionRedNum());
        store.SetPropertyChangeEventListener("maincity.building_list.1.build_lv", this, _ => UpdateButtonState());
    }
}
