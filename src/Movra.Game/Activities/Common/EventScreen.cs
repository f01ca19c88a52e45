namespace Movra.Game;

/// <summary>Base class of the screens for in-game events.</summary>
public abstract class EventScreen : ActorScreen
{
    private const int MaxExtraDelay = 300;

    private int _extraDelay;
    private string _hubScreen = "";
    private Action? _givePrize;

    protected bool IsPrizeAnimating => _givePrize != null;

    protected static ZubActivityController Activities => Player.GetZubActivityController();

    protected static JsonTree Table(string name, object? row = null) =>
        row is null ? ConfigManager.Table(name) : ConfigManager.Row(name, $"{row}");

    protected static string ItemName(string id) => ItemTable.ItemName(id);

    /// <summary>
    /// Asks the player to confirm with a single button. Closing the message box in any other way does nothing.
    /// </summary>
    protected static void ShowConfirm(string message, string buttonText, Action confirmed, string title = "") =>
        UIMgr.instance.ShowMessageBox(
            message, MessageBoxMode.CUSTOM_CLOSE, [Text(buttonText)], null, _ => confirmed(), title);

    protected static void OpenRecharge() => UIStoredValue.Show();

    protected static void OpenVip() => UIVIP.Show();

    /// <summary>Lists the prizes of a draw. When the player closes the list, the prizes fly into the bag.</summary>
    protected static void ShowPrizes(JsonTree gains) =>
        UISpecialReward.ShowInQueue(gains, _ => UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, null));

    /// <summary>
    /// Opens the training screen of the first existing barracks of the given types. If there is none, points to the
    /// infantry barracks or to a free plot for it.
    /// </summary>
    protected static void GoToBarracks(params string[] buildIds)
    {
        var city = Player.GetZubCityController();
        if (city.BuildingList.SubTrees()
            .FirstOrDefault(slot => buildIds.Contains(slot.Row.GetString("build_id"))).Key is { } slotId)
        {
            UITrainingSoldier.Show(slotId);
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
    /// Makes this screen a page below the tabs of another screen, the hub. The tabs can still be tapped, and Escape
    /// closes both screens.
    /// </summary>
    protected void AttachToHub(string hubScreen) =>
        (modal, animationMode, m_clickThrough, _hubScreen) = (MODAL_TYPE.NONE, ANIMATION_MODE.NONE, true, hubScreen);

    protected void CloseWithHub()
    {
        CloseUI();
        UIMgr.instance.CloseUI(_hubScreen);
    }

    /// <summary>
    /// Plays the animation of a draw that the server has already decided. The player gets the prize when the animation
    /// ends, or at once if the screen closes.
    /// </summary>
    /// <param name="startAnimation">Starts the animation, which has to call <see cref="EndPrizeAnimation"/> at its
    /// end.</param>
    protected void StartPrizeAnimation(Action startAnimation, Action givePrize)
    {
        _givePrize = givePrize;
        if (this != null && IsActive())
            startAnimation();
        else
            EndPrizeAnimation();
    }

    protected void EndPrizeAnimation()
    {
        var givePrize = _givePrize;
        _givePrize = null;
        givePrize?.Invoke();
    }

    /// <summary>Closes the event screens and moves the world map to a position.</summary>
    /// <param name="kingdom">The kingdom to show; 0 for the kingdom of the player's castle.</param>
    protected void GoToMap(int x, int y, int kingdom = 0)
    {
        foreach (var screen in (string[])[uiName, "ActivityUI", "ActivityDateUI"])
            UIMgr.instance.CloseUI(screen);
        UIWorldMap.ShowAndMove(x, y, true, kingdom > 0 ? kingdom : Store.GetInt("lord.k"), null, null, true);
    }

    public override void OnEscape()
    {
        if (_hubScreen.Length > 0)
            CloseWithHub();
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
    /// Reloads the screen's data after the given number of seconds. While the server keeps sending times that have
    /// already passed, waits longer each time, up to five minutes.
    /// </summary>
    protected void RefreshAfter(int seconds, Action reload)
    {
        _extraDelay = seconds > 0 ? 0 : Math.Min(MaxExtraDelay, 2 * _extraDelay + 2);
        TimerMgr.instance.SetDelayTimer(this, uiName, Math.Max(0, seconds) + _extraDelay + 1, () => reload());
    }
}
