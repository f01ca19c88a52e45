namespace Movra.Game;

/// <summary>The marks on the entrances of the bar.</summary>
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

    public void UpdateHeroRedNum() => Mark("HERO", "hero");

    /// <summary>The campaign has something to collect once it has been left alone for long enough.</summary>
    public void UpdateBarrierallRed()
    {
        if (Player is not { } player)
        {
            Log.Error("main_actor == null");
            return;
        }
        if (player.GetComponent<GuaJiController>() is not { } idle)
        {
            Log.Error("GuaJiController == null");
            return;
        }
        var enoughAt = idle.hangUpTime + ConfigManager.Table("kelda_rule").GetInt("limit_time_on");
        guideCtrl?.SetHandleState("BARRIERALL", TimeMgr.instance.GetTimeStamp() >= enoughAt);
        Mark("BARRIERALL", "BARRIERALL");
        TimerMgr.instance.SetEndTimeTimer(this, nameof(UpdateBarrierallRed), enoughAt, UpdateBarrierallRed);
    }

    public void UpdateMailRedNum() => Entrance("MAIL")?.ShowRedNum(Player!.Need<ZubEmailController>().mailRedNum);

    public void UpdateUnionRedNum()
    {
        var world = Player!.GetWorldController();
        var waits = Player!.Need<ZubEmailController>().unionMailRedNum > 0
            || world.rallyList.Count > 0 || world.beRallyList.Count > 0
            || Player!.GetUnionController().IsShowImpeachVoteRedPoint();
        Entrance("UNION")?.ShowRedPoint(waits);
    }

    /// <summary>The bag stands beside "More" and in it.</summary>
    public void UpdateMoreRedNum()
    {
        Mark("MORE", "MORE");
        Mark("PACK", "MORE.bagView");
    }

    private void Mark(string entrance, string node)
    {
        if (guideCtrl is { } guide)
            Entrance(entrance)?.ShowRedPoint(guide.IsNeedHandle(node));
    }

    private UIFunctionButton? Entrance(string id)
    {
        foreach (var entrance in Entrances)
            if (entrance.Object.Name == id)
                return entrance.Object.GetComponent<UIFunctionButton>();
        return null;
    }

    private void Listen()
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
