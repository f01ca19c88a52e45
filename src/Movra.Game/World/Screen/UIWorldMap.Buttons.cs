/*
 * Sets up and refreshes the buttons around the map. InitButtons attaches listeners to taps,
 * property changes and the event that shows or hides the sides; ShowButtons brings everything up
 * to date. Visibility goes through SetButtonActive, where a caller's wish is combined with the
 * button's own conditions. SmartUpdate separately handles the button that leads home.
 */
namespace Movra.Game;

// The buttons around the map.
[RequiresChild("MAP", typeof(UIFunctionButton))]
[RequiresChild("SEARCH", typeof(UIFunctionButton))]
public sealed partial class UIWorldMap
{
    /// <summary>
    /// Each id is both the child's name and the id given to its UIFunctionButton.
    /// </summary>
    private static readonly string[] s_functionButtons = ["INCREASE", "MAP", "SEARCH", "CROSS_TIME"];

    /// <summary>
    /// The map's centre and the castle's position as last drawn, in the order x, y, castle x,
    /// castle y.
    /// </summary>
    private (int, int, int, int) m_lastPositions;

    private static CrossWarController CrossWar => Player.GetCrossWarController();

    [Callable]
    public void UpdateCrossServerInfo()
    {
        xSubObject("CrossInfo").SetActive(PlayerInfo.isCrossServer);
        // Home is either the player's source kingdom while in the ancient one, or the earlier
        // kingdom of a player who has joined the cross war.
        var isHomeKingdom = (GlobalManager.SELF_IN_ANCIENT && PlayerInfo.k == World.GetSourceKidInAncient())
            || (PlayerInfo.k == CrossWar.GetPreKid() && CrossWar.IsJoinCrossWar(false));
        xLabel("CrossServerDes").Text = isHomeKingdom
            ? $"[3DC8FF]{Localization.Get("mainTips_browse_kingdom_1")} K:{PlayerInfo.k}[-]"
            : $"[EF7865]{Localization.Get("Maincity_283")} K:{PlayerInfo.k}[-]";
        // The conditions of these buttons test isCrossServer or the cross war, so they are checked
        // again here.
        UpdateHuntButton();
        UpdateRightBtn();
    }

    public void SetButtonActive(string btnName, bool show)
    {
        // False hides the button in all cases, but true only permits it: SetButtonActive("SEARCH",
        // true) still hides the search on another server. An unknown name has no child and is
        // skipped.
        FindChild(btnName)?.SetActive(show && btnName switch
        {
            "SEARCH" => Features.CheckFeatureIsUnlock("SEARCH") && !PlayerInfo.isCrossServer,
            "FindMonster" => Player.GetPropController().GetBool("info.firstKillNpc") && !PlayerInfo.isCrossServer,
            "CROSS_TIME" => Features.CheckFeatureIsUnlock("SEARCH") && CrossWar.isCrossWarTotalTime(),
            _ => true,
        });
        if (btnName != "CROSS_TIME")
            return;
        var now = TimeMgr.instance.GetTimeStamp();
        // Counts down to the opening, and after that to the end. With opening 100 and end 500, the
        // time left is 60 at 40 and 400 at 100. When it runs out, UpdateRightBtn comes back here
        // and starts the next stage.
        xWidget<UIFunctionButton>("CROSS_TIME")
            .SetActiveTime((now < CrossWar.GetOpenTime() ? CrossWar.GetOpenTime() : CrossWar.GetEndTime()) - now,
                UpdateRightBtn);
    }

    [Callable]
    public void UpdateHuntButton() => SetButtonActive("FindMonster", true);

    /// <summary>
    /// Updates the button that leads back to the player's castle: its visibility, arrow and distance.
    /// </summary>
    protected override void SmartUpdate()
    {
        var (x, y) = (Scroller.centerX, Scroller.centerY);
        var button = xSubObject("returnHome");
        // Comes before the early return, because isCrossServer can change while both positions
        // stay the same.
        button.SetActive(!PlayerInfo.isCrossServer && (x, y) != (PlayerInfo.x, PlayerInfo.y));
        if (m_lastPositions == (x, y, PlayerInfo.x, PlayerInfo.y))
            return;
        m_lastPositions = (x, y, PlayerInfo.x, PlayerInfo.y);
        // Points from the map's centre to the castle. Both cells are converted to world positions
        // first, so that the angle fits what is seen on the map.
        var direction = Scroller.TileToWorld(PlayerInfo.x, PlayerInfo.y) - Scroller.TileToWorld(x, y);
        xSubObject("arow").Transform.LocalEulerAngles = new Vector3(0, 0, MapWidgets.AngleOf(direction));
        button.NeedInChildren<Label>().Text =
            StringPool.Get($"{XUtil.GetCastleDistance(PlayerInfo.x, PlayerInfo.y, x, y)}\nkm");
    }

    private void InitButtons()
    {
        foreach (var id in s_functionButtons)
            xWidget<UIFunctionButton>(id).SetButton(id, UIdir.RIGHT);
        xButton("goTo").SetListener(static () => UIWorldMapGoTo.Show(CurPos));
        xButton("FindMonster").SetListener(FindMonster);
        xButton("returnHome").SetListener(() => ScrollTo(PlayerInfo.x, PlayerInfo.y, true));
        // A change to any of these three properties redraws the same button.
        foreach (var path in (string[])["crazy_endtime", "time_buff", "mainCityBuff.buff_info"])
            Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(path, "UpdateINCREASE", this,
                _ => UpdateINCREASE());
        Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce("crossWarView", nameof(UpdateRightBtn),
            this, _ => UpdateRightBtn());
        Player.GetEventController().SetEventListener(CommonEventName.UpdateMainUIViewState, this,
            OnUpdateMainUIViewState);
    }

    /// <summary>
    /// Opens the search. Disables the button until the search has opened, but for three seconds at most, because a
    /// refused request never opens it.
    /// </summary>
    private void FindMonster()
    {
        const float MaxDisabledSeconds = 3;
        var button = xButton("FindMonster");
        button.Enabled = false;
        UIFunctionButton.OpenWindow("SEARCH", () => button.Enabled = true);
        DelayCall(MaxDisabledSeconds, _ => button.Enabled = true);
    }

    private void ShowButtons()
    {
        foreach (var id in s_functionButtons)
        {
            // Passing true leaves the decision to each button's own conditions.
            SetButtonActive(id, true);
            xWidget<UIFunctionButton>(id).UpdateLock();
        }
        UpdateINCREASE();
        // Undoes the disabling by FindMonster, in case an earlier tap left the button off.
        xButton("FindMonster").Enabled = true;
        UpdateCrossServerInfo();
        // Comes after the loop, which decides whether the search is visible. The arrow needs a
        // waiting monster task and a visible button to point at.
        if (TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.MONSTER_LV, TASK_SUB_TYPE.MONSTER_NUM) == true
            && FindChild("SEARCH") is { ActiveSelf: true } search)
            ArrowManager.ShowArrowAtObj(search, ArrowDirection.BUTTOM, "", 0, null);
    }

    private void UpdateINCREASE()
    {
        var button = xWidget<UIFunctionButton>("INCREASE");
        var buffs = Player.GetZubBuffController();
        button.SetIcon(buffs.IsWarFeverState() ? "btn_zhanzhengkuangre" : "btn_INCREASE");
        // When war fever ends, the timer calls this method again, which restores the ordinary icon
        // and passes 0 as the time.
        button.SetActiveTime(buffs.IsWarFeverState() ? buffs.GetWarFeverCountDown() : 0, UpdateINCREASE);
        button.ShowRedNum(buffs.GetCityBuffCount());
    }

    private void UpdateRightBtn()
    {
        SetButtonActive("SEARCH", true);
        SetButtonActive("CROSS_TIME", true);
    }

    private void OnUpdateMainUIViewState(XEvent e)
    {
        // "left" governs the hunt button and "right" the four function buttons. A missing key
        // counts as true, so an event that names one side still allows the other.
        SetButtonActive("FindMonster", e.ps.GetBool("left", true));
        foreach (var id in s_functionButtons)
            SetButtonActive(id, e.ps.GetBool("right", true));
        if (e.ps.GetBool("close_build_rect"))
            Scroller.CloseBuildRect();
    }
}
