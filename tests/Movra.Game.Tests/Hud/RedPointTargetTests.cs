using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>
/// Taps every badge of a player who has just finished the tutorial, and checks that it leads to something to claim or
/// do.
/// </summary>
public sealed class RedPointTargetTests()
    : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":5},"2":{"build_lv":5} } } }""")
{
    private const string MainScreen = "UIMainUI";

    private const int MaxTaps = 4;

    /// <summary>
    /// Names of buttons that claim a reward, do something, or lead to such a button. The test tries them in this order.
    /// </summary>
    private static readonly string[] s_actionButtons =
    [
        "TakeBtn", "GetFreeItemBtn", "ActivationBtn", "UseBtn", "UseItem", "use", "turnOnce", "OneBtn", "TurnBtn",
        "OnceBtn", "ResetBtn", "tip_useBtn", "btn_select", "AKeyToGet", "btn",
    ];

    /// <summary>
    /// Names of buttons that start a game or a battle, draw a hero or save a text. A badge may lead to such a button,
    /// but the test doesn't click it.
    /// </summary>
    private static readonly string[] s_finalButtons = ["startBtn", "btn_freePlay", "btn_play", "OK", "SaveBtn"];

    private readonly List<string> _redPointsWithoutAction = [];

    private static UIMgr UiManager => UIMgr.instance;

    private static string TopScreen => UiManager.alreadyShowPanel() ? UiManager.GetCurrentUI()!.uiName : MainScreen;

    [Fact]
    public void Every_red_point_leads_to_something_to_claim_or_do()
    {
        // Turns off the prompt to bind an account, as "content/server.json" does.
        ResourceManager.serverConfig["urge_binding"] = false;
        EnterGame();
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        WaitUntilIdle();
        Assert.NotEmpty(FindRedPoints(MainScreen));
        // The second round finds badges that are still there although their rewards have been claimed.
        for (var round = 0; round < 2; round++)
            FollowRedPoints([], []);
        Assert.Empty(_redPointsWithoutAction);
    }

    [Fact]
    public void The_league_has_a_red_point_only_for_members_of_an_alliance()
    {
        EnterGame();
        UIActivityDate.Show();
        WaitFor(static () => UiManager.IsUIActive(UIActivityDate.Screen));
        Assert.False(HasRedPoint());
        InTransaction(static tx => Movra.Server.Alliance.Find(tx, 1)!.Admit(tx.GetPlayer(1)));
        WaitFor(HasRedPoint);
        InTransaction(static tx => Movra.Server.Alliance.Find(tx, 1)!.Remove(tx.GetPlayer(1)));
        WaitFor(static () => !HasRedPoint());

        static bool HasRedPoint() =>
            FindRedPoints(UIActivityDate.Screen).Exists(static redPoint => redPoint.Contains("LEAGUE"));
    }

    /// <summary>
    /// Makes the given taps, then taps each badge that isn't known yet and the badges to which it leads. Records the
    /// badges that lead to nothing.
    /// </summary>
    private void FollowRedPoints(string[] taps, List<string> knownRedPoints)
    {
        var screen = TapThrough(taps);
        foreach (var redPoint in FindRedPoints(screen).Except(knownRedPoints).ToList())
        {
            TapThrough(taps);
            var (redPoints, dataBefore) = (FindRedPoints(screen), GetOwnedData());
            // A previous badge's reward may have removed this badge too.
            if (!redPoints.Contains(redPoint))
                continue;
            Tap(redPoint);
            if (GetOwnedData() != dataBefore)
                continue;
            if (FindRedPoints(TopScreen).Except(redPoints).Any())
                FollowRedPoints([.. taps, redPoint], redPoints);
            else if (!LeadsToAction(dataBefore))
                _redPointsWithoutAction.Add(redPoint);
        }
    }

    private bool LeadsToAction(string dataBefore)
    {
        var triedButtons = new HashSet<SceneObject>();
        for (var tap = 0; tap < MaxTaps && GetOwnedData() == dataBefore; tap++)
        {
            var buttons = UiManager.GetUI(TopScreen)!.GetComponentsInChildren<Button>(includeInactive: false)
                .Where(static button => button.Enabled).Select(static button => button.Object).Except(triedButtons)
                    .ToList();
            // On the screen "LordTechUI", the player can choose talents, which aren't buttons.
            if (TopScreen == "LordTechUI" || buttons.Exists(static button => s_finalButtons.Contains(button.Name)))
                return true;
            if (s_actionButtons.Select(name => buttons.Find(button => button.Name == name))
                .FirstOrDefault(static button => button != null)
                is not { } nextButton)
                return false;
            triedButtons.Add(nextButton);
            Tap(nextButton);
        }
        return GetOwnedData() != dataBefore;
    }

    private string TapThrough(string[] taps)
    {
        UiManager.ClosePanelUI();
        WaitUntilIdle();
        // Closes the screen that presents a new hero, because it may still cover the main screen.
        if (TopScreen != MainScreen)
        {
            UiManager.OnEscape();
            WaitUntilIdle();
        }
        foreach (var redPoint in taps)
            Tap(redPoint);
        return TopScreen;
    }

    /// <param name="redPoint">The path of the widget with the badge: "/Desktop/SCREEN/...".</param>
    private void Tap(string redPoint) =>
        Tap(GetWidgets(redPoint.Split('/')[2]).Select(static widget => widget.Object.Parent!)
            .First(widget => widget.Path == redPoint));

    private void Tap(SceneObject widget)
    {
        // Clicks the task bar's button "BtnTask", or else the first button inside the widget, or else the widget
        // itself.
        PointerEvents.Current.ClickOn(
            widget.Find("BtnTask")
                ?? widget.GetComponentsInChildren<Button>(includeInactive: false).FirstOrDefault()?.Object ?? widget);
        WaitUntilIdle();
    }

    private void WaitUntilIdle()
    {
        foreach (var seconds in (float[])[0.5f, 1])
        {
            Host.Run(seconds);
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        }
    }

    private static IEnumerable<Widget> GetWidgets(string screen) =>
        UiManager.GetUI(screen)?.GetComponentsInChildren<Widget>(includeInactive: false) ?? [];

    /// <summary>Returns the paths of the widgets that have a badge.</summary>
    private static List<string> FindRedPoints(string screen) => [.. (
        from widget in GetWidgets(screen)
        // Skips the "z" that the button for hiring builders shows instead of a badge while a hired builder is idle.
        where widget.Object.Name is "point" or "Point" && widget is not Sprite { Image: "image_z" }
        let owner = widget.Object.Parent!
        // Skips page indicators, and the filters of the hero list, which repeat the badges of the heroes.
        where owner.Parent!.Name is not ("dots" or "toggle")
        select owner.Path).Distinct()];

    private string GetOwnedData() => InTransaction(static tx => string.Join('\n',
        from key in (string[])["bagView", "user_info", "heroView",
            "lord"] select tx.GetPlayer(1).Data[key]?.ToJsonString()));
}
