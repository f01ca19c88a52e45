namespace Movra.Game;

/// <summary>What the main screen redraws when.</summary>
public partial class UIMain
{
    /// <summary>The keys of a building's entry that the list of running work shows.</summary>
    private static readonly string[] s_work = ["train", "curetime", "eq_f_t", "upgrade", "end_time"];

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

    private void Listen()
    {
        OnProperties(UpdateLord, "lord");
        OnProperties(UpdateTask, "TaskView");
        OnProperties(UpdateTopButton, "svip_lv", "growthFund.status.list", "first_pay_gift");
        OnProperties(UpdateFunctionButton,
            "lord.lv", "maincity.queue", "kingdomSale", "revenge_pay", "restore_pay", "panic_buying", "payment_first",
            "kingdomActivity", "back_payment_open", "ancientView");
        OnProperties(UpdateLeftButton, "binding_data");
        OnProperties(UpdateDiamond, "user_info.score.D");
        OnProperties(UpdateVip, "user_info.vip_lv");
        OnProperties(UpdateJoinUnion, "group.gid");
        OnProperties(UpdateUnionHelp, "group");
        OnProperties(UpdateChat, "maincity.building_list.1.build_lv");
        OnProperties(UpdateRevivalTips, "maincity.building_list.1.build_lv", "churchView");
        OnProperties(UpdateQueueList,
            "maincity.queue", "maincity.combine_diamond", "group", "groupActivity.myTask", "wall_data.traps_data",
            "wall_data.train_data", "wall_data.repair_data", "wall_data.wall_info", "alchemy_data", "shelter_data",
            "user_info.vip_lv");
        OnProperties(() => UpdateButtonRedPoint("ACTIVITY", true, null), "arena_attack_num",
            "ancient_arena_attack_num");
        Store.SetPropertyChangeEventListener("maincity.building_list", this, OnBuildings);
        foreach (var path in (ReadOnlySpan<string>)["crazy_endtime", "peace_cd", "mainCityBuff.buff_info"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "UpdateINCREASE", this, UpdateINCREASERedNum);

        var player = Player.GetEventController();
        On(player, "task_update", UpdateTask, UpdateQueueList);
        On(player, ZubActivityController.NewDay, UpdateFunctionButton);
        On(player, "new_chat", UpdateChat);
        On(player, CommonEventName.Update_Chat_Channel, UpdateChat);
        On(player, "update_union_mail_num", UpdateUnionHelp);
        On(player, "update_recharge_red", () => UpdateButtonRedPoint("PAYMENT", true, null));
        On(player, "update_rally_num", UpdateQueueList);
        player.SetEventListener(CommonEventName.Update_Chat_Remind_Tip, this, OnUpdateChatTip);
        player.SetEventListener(CommonEventName.Show_MainUI_Btn_Arrow, this, ShowArrowToTarget);
        player.SetEventListener(CommonEventName.Show_MainUI_Task_Arrow, this, CheckShowArrow);
        player.SetEventListener(CommonEventName.Show_MainUI_Queue_View, this, ShowQueueView);
        player.SetEventListener(CommonEventName.Show_Main_Queue_Item_Arrow, this, CheckShowArrowQueue);
        player.SetEventListener(CommonEventName.ShowOrHideMainUI, this, ShowOrHideUI);
        player.SetEventListener(CommonEventName.UpdateMainUIViewState, this, OnUpdateMainUIViewState);
        player.SetEventListener(CommonEventName.UpdateCrossWarUI, this, UpdateCrossInfo);

        var screens = UIMgr.instance.eventService;
        On(screens, "build_complete", UpdateFunctionButton);
        On(screens, "OnSyncMarchList", UpdateDijunlaixi);
        On(screens, "WatchTowerStatusChange", UpdateDijunlaixi, UpdateQueueList);
        On(screens, "HospitalComplete", UpdateQueueList);
        On(screens, "EVENT_HELP_STATE_CHANGE", UpdateQueueList);

        var game = GlobalManager.instance.eventService;
        On(game, "hero_state_change", UpdateAutoCutState);
        game.SetEventListener("joystick", this, SetUISimpleShow);
        // A building's menu and the choice of a tower would lie over the recommendation.
        game.SetEventListener(CommonEventName.ShowBuildingUINameLv, this, _ => SetActive("JoinUnion", false));
        player.SetEventListener(CommonEventName.ShowUI, this, e =>
        {
            if (e.ps.GetString("uiName") == UISelectTower.Screen)
                SetActive("JoinUnion", false);
        });
        game.SetEventListener(CommonEventName.UpdateMapView, this, e =>
        {
            if (e.ps.GetString("buildIdu") == Player.GetZubCityController().GetBuildIduById("B19"))
                UpdateQueueList();
        });

        OnRedPoint("TaskView", UpdateTaskRedNum);
        OnRedPoint("task.grow", UpdateTaskRedNum);
        OnRedPoint("gather", () => UpdateButtonRedPoint("GROWTH_FUND2", false, null));
        foreach (var (entrance, (node, isRight)) in s_redPoints)
            OnRedPoint(node, () => UpdateButtonRedPoint(entrance, isRight, null));
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_REEVENGE_PAY, this, OnOffer);
    }

    private void OnProperties(Action redraw, params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, _ => redraw());
    }

    private void On(EventController events, string name, params ReadOnlySpan<Action> redraws)
    {
        foreach (var redraw in redraws)
            events.SetEventListener(name, this, _ => redraw());
    }

    private void OnRedPoint(string node, Action redraw) =>
        Player.GetGuideController().SetEventListener(node, this, _ => redraw());

    /// <summary>Buildings change all the time; only some of it is work that the list shows.</summary>
    private void OnBuildings(XEvent e)
    {
        foreach (var (_, value) in e.ps.GetSubJsonTree("change_set.maincity.building_list") ?? JsonTree.Empty)
        {
            if (value is not JsonTree building || !Array.Exists(s_work, building.ContainsKey))
                continue;
            UpdateQueueList();
            return;
        }
    }
}
