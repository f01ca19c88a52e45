namespace Movra.Game;

// Registers the listeners that keep the main screen up to date.
public partial class UIMain
{
    /// <summary>The keys of a building's data that affect the list of work in progress.</summary>
    private static readonly string[] s_workKeys = ["train", "curetime", "eq_f_t", "upgrade", "end_time"];

    private void BindButtons()
    {
        OnClick("TopArea/Resources/D/BtnAdd", UIStoredValueNew.Show);
        OnClick("TopArea/Resources/D", UIStoredValueNew.Show);
        OnClick("chat_area", static () => UIChat.Show(""));
        OnClick("BtnTask", static () => UIFunctionButton.OpenWindow("RENWU", null));
        OnClick("btnOpen", SwitchFunctionList);
        OnClick("queue/flag", () => ShowQueueList(!m_openQueue));
        OnClick("unionHelp", static () => Player.GetUnionController().HelpAll(null));
        OnClick("RevivalTips/revival", static () => UIChurchRevivalSoldier.Show(ZubChurchController.Slot));
        OnClick("vipLevel", UIVIP.Show);

        void OnClick(string widget, Action action) => xSubObject(widget).SetListener(action);
    }

    private void AddListeners()
    {
        RefreshOnChange(UpdateLord, "lord");
        RefreshOnChange(UpdateTask, "TaskView");
        RefreshOnChange(UpdateTopButton, "svip_lv", "growthFund.status.list", "first_pay_gift");
        RefreshOnChange(UpdateFunctionButton,
            "lord.lv", "maincity.queue", "kingdomSale", "revenge_pay", "restore_pay", "panic_buying", "payment_first",
            "kingdomActivity", "back_payment_open", "ancientView", "themeActivity.theme_id");
        RefreshOnChange(UpdateLeftButton, "binding_data", "bagView.item_list.BUILD_HIRE");
        RefreshOnChange(UpdateDiamond, "user_info.score.D");
        RefreshOnChange(UpdateVip, "user_info.vip_lv");
        RefreshOnChange(UpdateJoinUnion, "group.gid");
        RefreshOnChange(UpdateUnionHelp, "group");
        RefreshOnChange(UpdateChat, "maincity.building_list.1.build_lv", "BlackList");
        RefreshOnChange(UpdateRevivalTips, "maincity.building_list.1.build_lv", "churchView");
        RefreshOnChange(UpdateQueueList,
            "maincity.queue", "maincity.combine_diamond", "group", "groupActivity", "wall_data.traps_data",
            "wall_data.train_data", "wall_data.repair_data", "wall_data.wall_info", "alchemy_data", "shelter_data",
            "user_info.vip_lv");
        RefreshOnChange(() => UpdateButtonRedPoint("ACTIVITY", true, null), "arena_attack_num",
            "ancient_arena_attack_num");
        Store.SetPropertyChangeEventListener("maincity.building_list", this, OnBuildingsChanged);
        foreach (var path in (ReadOnlySpan<string>)["crazy_endtime", "peace_cd", "time_buff", "mainCityBuff.buff_info"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "UpdateINCREASE", this, UpdateINCREASERedNum);

        var playerEvents = Player.GetEventController();
        RefreshOnEvent(playerEvents, "task_update", UpdateTask, UpdateQueueList);
        RefreshOnEvent(playerEvents, ZubActivityController.NewDay, UpdateFunctionButton);
        RefreshOnEvent(playerEvents, "new_chat", UpdateChat);
        RefreshOnEvent(playerEvents, CommonEventName.Update_Chat_Channel, UpdateChat);
        RefreshOnEvent(playerEvents, "update_union_mail_num", UpdateUnionHelp);
        RefreshOnEvent(playerEvents, "update_recharge_red", () => UpdateButtonRedPoint("PAYMENT", true, null));
        RefreshOnEvent(playerEvents, "update_rally_num", UpdateQueueList);
        playerEvents.SetEventListener(CommonEventName.Update_Chat_Remind_Tip, this, OnUpdateChatTip);
        playerEvents.SetEventListener(CommonEventName.Show_MainUI_Btn_Arrow, this, ShowArrowToTarget);
        playerEvents.SetEventListener(CommonEventName.Show_MainUI_Task_Arrow, this, CheckShowArrow);
        playerEvents.SetEventListener(CommonEventName.Show_MainUI_Queue_View, this, ShowQueueView);
        playerEvents.SetEventListener(CommonEventName.Show_Main_Queue_Item_Arrow, this, CheckShowArrowQueue);
        playerEvents.SetEventListener(CommonEventName.ShowOrHideMainUI, this, ShowOrHideUI);
        playerEvents.SetEventListener(CommonEventName.UpdateMainUIViewState, this, OnUpdateMainUIViewState);
        playerEvents.SetEventListener(CommonEventName.UpdateCrossWarUI, this, UpdateCrossInfo);

        var screenEvents = UIMgr.instance.eventService;
        RefreshOnEvent(screenEvents, "build_complete", UpdateFunctionButton);
        RefreshOnEvent(screenEvents, "OnSyncMarchList", UpdateDijunlaixi);
        RefreshOnEvent(screenEvents, "WatchTowerStatusChange", UpdateDijunlaixi, UpdateQueueList);
        RefreshOnEvent(screenEvents, "HospitalComplete", UpdateQueueList);
        RefreshOnEvent(screenEvents, "EVENT_HELP_STATE_CHANGE", UpdateQueueList);

        var gameEvents = GlobalManager.instance.eventService;
        RefreshOnEvent(gameEvents, "hero_state_change", UpdateAutoCutState);
        gameEvents.SetEventListener("joystick", this, SetUISimpleShow);
        // Hides the recommended alliance when a building's menu or the selection of a tower takes its place.
        gameEvents.SetEventListener(CommonEventName.ShowBuildingUINameLv, this, _ => SetActive("JoinUnion", false));
        playerEvents.SetEventListener(CommonEventName.ShowUI, this, e =>
        {
            if (e.ps.GetString("uiName") == UISelectTower.Screen)
                SetActive("JoinUnion", false);
        });
        gameEvents.SetEventListener(CommonEventName.UpdateMapView, this, e =>
        {
            if (e.ps.GetString("buildIdu") == Player.GetZubCityController().GetBuildIduById("B19"))
                UpdateQueueList();
        });

        RefreshOnRedPoint("Recharge", UpdateDiamond);
        RefreshOnRedPoint("TaskView", UpdateTaskRedNum);
        RefreshOnRedPoint("task.grow", UpdateTaskRedNum);
        RefreshOnRedPoint("gather", () => UpdateButtonRedPoint("GROWTH_FUND2", false, null));
        foreach (var (entrance, (redPointKey, isRight)) in s_redPoints)
            RefreshOnRedPoint(redPointKey, () => UpdateButtonRedPoint(entrance, isRight, null));
        // The player owns this listener, because the main screen would miss offers while it is hidden.
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_REEVENGE_PAY, Player.GetEventController(), OnOffer);
    }

    private void RefreshOnChange(Action redraw, params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, _ => redraw());
    }

    private void RefreshOnEvent(EventController events, string name, params ReadOnlySpan<Action> redraws)
    {
        foreach (var redraw in redraws)
            events.SetEventListener(name, this, _ => redraw());
    }

    private void RefreshOnRedPoint(string redPointKey, Action redraw) =>
        Player.GetGuideController().SetEventListener(redPointKey, this, _ => redraw());

    /// <summary>
    /// Updates the list of work in progress if a change of the buildings affects it. Most changes don't.
    /// </summary>
    private void OnBuildingsChanged(XEvent e)
    {
        foreach (var (_, value) in e.ps.GetSubJsonTree("change_set.maincity.building_list") ?? JsonTree.Empty)
        {
            if (value is not JsonTree building || !Array.Exists(s_workKeys, building.ContainsKey))
                continue;
            UpdateQueueList();
            return;
        }
    }
}
