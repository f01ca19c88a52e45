namespace Movra.Game;

/// <summary>What the screens of the events have in common.</summary>
public abstract class EventScreen : ActorScreen
{
    private const int MaxPause = 300;

    private int _pause;
    private string _hub = "";
    private Action? _prize;

    protected bool IsPrizeAnimating => _prize != null;

    protected static ZubActivityController Activities => Player.GetZubActivityController();

    protected static JsonTree Table(string name, object? row = null) =>
        row is null ? ConfigManager.Table(name) : ConfigManager.Row(name, $"{row}");

    protected static string ItemName(string id) => ItemTable.ItemName(id);

    /// <summary>A question with one answer; closing the box does nothing.</summary>
    protected static void ShowConfirm(string message, string answer, Action agreed, string title = "") =>
        UIMgr.instance.ShowMessageBox(
            message, MessageBoxMode.CUSTOM_CLOSE, [Text(answer)], null, _ => agreed(), title);

    protected static void OpenRecharge() => UIStoredValue.Show();

    protected static void OpenVip() => UIVIP.Show();

    /// <summary>Lists what a draw has won; it flies to the bag when the list is closed.</summary>
    protected static void ShowWinnings(JsonTree gains) =>
        UISpecialReward.ShowInQueue(gains, _ => UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, null));

    /// <summary>Opens the first barracks of some types, or shows where one is to be built.</summary>
    protected static void GoToBarracks(params string[] types)
    {
        var city = Player.GetZubCityController();
        if (city.BuildingList.SubTrees()
            .FirstOrDefault(slot => types.Contains(slot.Row.GetString("build_id"))).Key is { } built)
        {
            UITrainingSoldier.Show(built);
        }
        else if (city.FindBuild("B7", false) is { Length: > 0 } plot)
        {
            ZhuChengCityController.MoveToBuildIdu(plot, () =>
            {
                UIMgr.instance.CloseUI("ScreenMaskUI");
                ArrowManager.ShowArrowByBuildIds(plot, false);
            });
        }
    }

    /// <summary>
    /// For a screen that is a page of another one, whose tabs stay in reach: whoever leaves it leaves both.
    /// </summary>
    protected void LieOverTabs(string hub) =>
        (modal, animationMode, m_clickThrough, _hub) = (MODAL_TYPE.NONE, ANIMATION_MODE.NONE, true, hub);

    protected void LeaveTabs()
    {
        CloseUI();
        UIMgr.instance.CloseUI(_hub);
    }

    /// <summary>
    /// A draw is over on the server. Its prize comes at the end of the show, or as soon as the screen has gone.
    /// </summary>
    /// <param name="show">Calls <see cref="EndPrizeAnimation"/> at its end.</param>
    protected void StartPrizeAnimation(Action show, Action prize)
    {
        _prize = prize;
        if (this != null && IsActive())
            show();
        else
            EndPrizeAnimation();
    }

    protected void EndPrizeAnimation()
    {
        var prize = _prize;
        _prize = null;
        prize?.Invoke();
    }

    /// <summary>Leads to a cell of the map.</summary>
    /// <param name="k">0 for the kingdom in which the player's castle stands.</param>
    protected void LeaveForMap(int x, int y, int k = 0)
    {
        foreach (var screen in (string[])[uiName, "ActivityUI", "ActivityDateUI"])
            UIMgr.instance.CloseUI(screen);
        UIWorldMap.ShowAndMove(x, y, true, k > 0 ? k : Store.GetInt("lord.k"), null, null, true);
    }

    public override void OnEscape()
    {
        if (_hub.Length > 0)
            LeaveTabs();
        else
            base.OnEscape();
    }

    public override void OnClose(XEvent e)
    {
        if (!GlobalManager.isQuitting && GlobalManager.main_actor is { IsDestroyed: false })
            EndPrizeAnimation();
        base.OnClose(e);
    }

    /// <summary>
    /// Asks for news when a time is over; ever more rarely while the server still tells of times that are past.
    /// </summary>
    protected void RefreshAfter(int seconds, Action renew)
    {
        _pause = seconds > 0 ? 0 : Math.Min(MaxPause, 2 * _pause + 2);
        TimerMgr.instance.SetDelayTimer(this, uiName, Math.Max(0, seconds) + _pause + 1, () => renew());
    }
}
