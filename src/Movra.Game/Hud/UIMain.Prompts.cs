namespace Movra.Game;

// Prompts that only appear when needed, such as invitations, warnings and requests for help.
public partial class UIMain
{
    /// <summary>Recommends an alliance to a player without one, once after each start of the game.</summary>
    public void UpdateJoinUnion()
    {
        var group = Store.GetSubJsonTree("recommend_group");
        var isShown = group is { IsEmpty: false } && m_show_JoinUnion && Player.GetUnionController().gid == ""
            && !TaskController.isGuiding
            && Player.GetFeatureController().CheckFeatureIsUnlock("UNION") && m_uiState == City;
        SetActive("JoinUnion", isShown);
        if (!isShown)
            return;
        m_show_JoinUnion = false;
        SetText("JoinUnion/union_name", Markup.Escape(group!.GetString("g_name")));
        SetText("JoinUnion/cu_name",
            Localization.NameValue(Localization.Get("guild_title_9"), Markup.Escape(group.GetString("cu_name"))));
        SetText("JoinUnion/cu_count",
            Localization.NameValue(Localization.Get("word_members"),
                NumberFormat.Fraction(group.GetInt("member"), group.GetInt("maxmember"))));
        SetText("JoinUnion/line_label_power/value",
            group.GetInt64("g_sword").ToString("N0", CultureInfo.InvariantCulture));
        xSubObject("close_JoinUnion_btn").SetListener(() => SetActive("JoinUnion", false));
        xSubObject("join_btn").SetListener(() => Player.GetUnionController().JoinUnion(group.GetString("gid"), _ =>
        {
            UIFunctionButton.OpenWindow("UNION", null);
            SetActive("JoinUnion", false);
        }));
    }

    /// <summary>Shows a warning while armies are on their way to the city, in red if one is hostile.</summary>
    public void UpdateDijunlaixi()
    {
        // Calls both methods in any case, because each also reports whether an army is hostile.
        var towerAlert = Player.Need<WatchTowerController>().NeedAlert(out var isAttack);
        var worldAlert = Player.GetWorldController().GetMarchInfoTargetToSelf(out var isHostile);
        SetActive("Dijunlaixi", towerAlert || worldAlert);
        SetActive("circle", towerAlert || worldAlert);
        if (!towerAlert && !worldAlert)
            return;
        // Hides the recommended alliance, which would cover the warning.
        SetActive("JoinUnion", false);
        var isAnyHostile = isAttack || isHostile;
        if (FindWidget<Sprite>("circle") is { } circle)
        {
            circle.SetSpriteName(isAnyHostile ? "img_shandongaixin_hongguang" : "img_shandongaixin_languang");
            circle.Color = XColorTable.BBCodeToColor(isAnyHostile ? "EE0000" : "00AAFF");
        }
        UIMgr.instance.PlaySound(isAnyHostile ? "sound/warning_1" : "sound/warning_2", "Voice_YuJing2");
        xSubObject("Dijunlaixi").SetListener(OpenWarnings);
    }

    public void UpdateUnionHelp()
    {
        // Over the world map, place the button between the coordinates and the map's own buttons.
        if (FindWidget<Widget>("unionHelpG") is { } help)
            (help.Right, help.Bottom) = m_uiState == World ? (108, 132) : (12, 242);
        SetActive("unionHelpG",
            Player.GetUnionController().isJoinUnion && Player.Need<ZubEmailController>().GetMailRedNumByType(6) >= 1
                && m_uiState != Level);
    }

    /// <summary>
    /// Updates the reminder that fallen soldiers can be revived, which appears once there is enough holy water.
    /// </summary>
    public void UpdateRevivalTips() => SetActive("RevivalTips",
        Player.GetFeatureController().CheckFeatureIsUnlock("B38")
        && Store.GetInt(
            "churchView.water_btn") >= (ConfigManager.GetConfig("kelda_rule")?.GetInt("holy_water_limit") ?? 0)
        && Player.Need<ZubChurchController>().SoulSoldierList.Count > 0
        && !(m_uiState == World && Player.GetZubPropController().isCrossServer));

    /// <summary>Shows a countdown and a button for the return from the war between servers.</summary>
    public void UpdateCrossInfo(XEvent? e)
    {
        var war = Player.GetCrossWarController();
        var joined = war.IsJoinCrossWar(false);
        var seconds = war.GetBackTime() - Now;
        var isShown = joined && seconds >= 1;
        SetActive("crossWarInfo", isShown);
        if (FindWidget<XCountdown>("crossWarInfo/countdown") is { } countdown)
        {
            if (isShown)
                countdown.StartCountdown(seconds, XCountdown.MODE.H_M_S, () => UpdateCrossInfo(null), false);
            else if (joined)
                countdown.StopCountDown();
        }
        xSubObject("crossWarInfo/btn").SetListener(war.RequestMoveOutCrossWarKingdom);
        if (FindWidget<Widget>("queue") is { } queue)
            queue.Top = isShown ? 204 : 154;
    }

    /// <summary>Shows the scrolling notices that arrived while the main screen was closed.</summary>
    public void CheckHorseRaceLamp()
    {
        if (UIHorseRaceLamp.hasWaiting)
            UIMgr.instance.ShowUI("HorseRaceLampUI");
    }

    /// <summary>Shows the connection's status over the world map, and hides it elsewhere.</summary>
    public void UpdateTcpStatus() => SetActive("tcpStatus", m_uiState == World);

    /// <summary>Updates the switch between steering the hero and letting him cut trees.</summary>
    public void UpdateAutoCutState()
    {
        var input = InputMgr.instance;
        SetActive("AutoCutTree", !closeManualControl && input.mainHero != null && m_uiState == City);
        UpdateAutoCutIcon(PlayerPrefsManager.GetInt("AutoCutTree") == 1);
        FindWidget<Widget>("AutoCutTree")?.Grey = input.mainHeroState == InputMgr.enMainHeroState.MoveToPos;
        xSubObject("AutoCutTree").SetListener(input.SwitchMainHeroState);
    }

    /// <summary>
    /// Opens the watchtower's warnings. If they are opened over the world map, closing them returns to the same
    /// position on the map.
    /// </summary>
    private static void OpenWarnings()
    {
        var map = inWorld ? UIMgr.instance.GetUI("WorldMapUI").FindWidget<XMapScroller>("mapnode") : null;
        UIWatchTowerWarning.Show(Player.GetZubCityController().GetBuildIduById("B1"),
            map != null ? new Vector2(map.centerX, map.centerY) : Vector2.Zero, map != null);
    }

    private void UpdateAutoCutIcon(bool isAuto) =>
        xWidget<Sprite>("AutoCutTree/axe").SetSpriteName(isAuto ? "btn_fuzi" : "btn_fuzijinzhi");

    /// <summary>Prepares the bar that shows how the hero's rage runs out.</summary>
    private void BindRageBar()
    {
        SetActive("RageBar", false);
        if (InputMgr.instance.mainHero is not { } hero || FindWidget<XProgressSlideBar>("RageBar") is not { } bar)
            return;
        bar.SetOnFinish(() => SetActive("RageBar", false));
        hero.GetPropController().SetPropertyChangeEventListener("rage", this, ShowRage);
    }

    private void ShowRage(XEvent e)
    {
        if (InputMgr.instance.mainHero?.GetCombatController() is not { } combat || combat.GetRage() <= 0)
            return;
        SetActive("RageBar", true);
        xWidget<XProgressSlideBar>("RageBar").StartProgress((int)combat.GetRage(), (int)combat.GetMaxRage(), true);
    }

    private void SetText(string widget, string text)
    {
        if (FindWidget<Label>(widget) is { } label)
            label.Text = text;
    }
}
