using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>
/// Follows every badge of a player who has just finished the tutorial, and checks that it leads to something that he
/// can claim or do.
/// </summary>
public sealed class RedPointTargetTests()
    : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":5},"2":{"build_lv":5} } } }""")
{
    private const string Main = "UIMainUI";

    private const int MaxTaps = 4;

    /// <summary>
    /// Names of buttons that claim a reward or do something, or lead to such a button, in the order in which the test
    /// tries them.
    /// </summary>
    private static readonly string[] s_actionButtons =
    [
        "TakeBtn", "GetFreeItemBtn", "ActivationBtn", "UseBtn", "UseItem", "use", "turnOnce", "OneBtn", "TurnBtn",
        "OnceBtn", "ResetBtn", "tip_useBtn", "btn_select", "AKeyToGet", "btn",
    ];

    /// <summary>
    /// Names of buttons that start a game or a battle, draw a hero or save a text. A badge may lead to one of them, and
    /// the test doesn't click it.
    /// </summary>
    private static readonly string[] s_finalButtons = ["startBtn", "btn_freePlay", "btn_play", "OK", "SaveBtn"];

    private readonly List<string> _redPointsWithoutAction = [];

    private static UIMgr Screens => UIMgr.instance;

    private static string TopScreen => Screens.alreadyShowPanel() ? Screens.GetCurrentUI()!.uiName : Main;

    [Fact]
    public void Every_red_point_leads_to_something_to_claim_or_do()
    {
        // Turns off the prompt to bind an account, as the program's own configuration does.
        ResourceManager.serverConfig["urge_binding"] = false;
        EnterGame();
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        WaitUntilIdle();
        Assert.NotEmpty(RedPointsOn(Main));
        // Follows all badges twice, because a badge has to disappear when its reward has been claimed.
        for (var round = 0; round < 2; round++)
            FollowRedPoints([], []);
        Assert.Empty(_redPointsWithoutAction);
    }

    [Fact]
    public void The_league_has_a_red_point_only_for_members_of_an_alliance()
    {
        EnterGame();
        UIActivityDate.Show();
        WaitFor(static () => Screens.IsUIActive(UIActivityDate.Screen));
        Assert.False(HasRedPoint());
        InTransaction(static tx => Movra.Server.Alliance.Find(tx, 1)!.Admit(tx.PlayerOf(1)));
        WaitFor(HasRedPoint);
        InTransaction(static tx => Movra.Server.Alliance.Find(tx, 1)!.Remove(tx.PlayerOf(1)));
        WaitFor(static () => !HasRedPoint());

        static bool HasRedPoint() =>
            RedPointsOn(UIActivityDate.Screen).Exists(static redPoint => redPoint.Contains("LEAGUE"));
    }

    /// <summary>
    /// Follows each new badge that is visible after the given taps, and then the badges to which it leads. Records
    /// every badge that leads to nothing.
    /// </summary>
    private void FollowRedPoints(string[] taps, List<string> known)
    {
        var screen = TapThrough(taps);
        foreach (var redPoint in RedPointsOn(screen).Except(known).ToList())
        {
            TapThrough(taps);
            var (redPoints, before) = (RedPointsOn(screen), OwnedData());
            // Following an earlier badge may have removed this one too.
            if (!redPoints.Contains(redPoint))
                continue;
            Tap(redPoint);
            if (OwnedData() != before)
                continue;
            if (RedPointsOn(TopScreen).Except(redPoints).Any())
                FollowRedPoints([.. taps, redPoint], redPoints);
            else if (!LeadsToAction(before))
                _redPointsWithoutAction.Add(redPoint);
        }
    }

    private bool LeadsToAction(string before)
    {
        var tried = new HashSet<SceneObject>();
        for (var tap = 0; tap < MaxTaps && OwnedData() == before; tap++)
        {
            var buttons = Screens.GetUI(TopScreen)!.GetComponentsInChildren<Button>(includeInactive: false)
                .Where(static button => button.Enabled).Select(static button => button.Object).Except(tried).ToList();
            // The player can choose talents on this screen, but they aren't buttons.
            if (TopScreen == "LordTechUI" || buttons.Exists(static button => s_finalButtons.Contains(button.Name)))
                return true;
            if (s_actionButtons.Select(name => buttons.Find(button => button.Name == name))
                .FirstOrDefault(static button => button != null)
                is not { } nextButton)
                return false;
            tried.Add(nextButton);
            Tap(nextButton);
        }
        return OwnedData() != before;
    }

    private string TapThrough(string[] taps)
    {
        Screens.ClosePanelUI();
        WaitUntilIdle();
        // The screen that presents a new hero may still cover the main screen.
        if (TopScreen != Main)
        {
            Screens.OnEscape();
            WaitUntilIdle();
        }
        foreach (var redPoint in taps)
            Tap(redPoint);
        return TopScreen;
    }

    /// <param name="redPoint">The path of the widget with the badge: "/Desktop/SCREEN/...".</param>
    private void Tap(string redPoint) =>
        Tap(Widgets(redPoint.Split('/')[2]).Select(static widget => widget.Object.Parent!)
            .First(widget => widget.Path == redPoint));

    private void Tap(SceneObject widget)
    {
        // Clicks "BtnTask" in the task bar, and elsewhere the first button inside the widget, or the widget itself if
        // it contains none.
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

    private static IEnumerable<Widget> Widgets(string screen) =>
        Screens.GetUI(screen)?.GetComponentsInChildren<Widget>(includeInactive: false) ?? [];

    /// <summary>Returns the paths of the widgets that have a badge.</summary>
    private static List<string> RedPointsOn(string screen) => [.. (
        from widget in Widgets(screen)
        // The button for hiring a builder shows a "z" instead of a badge while the hired builder is idle.
        where widget.Object.Name is "point" or "Point" && widget is not Sprite { Image: "image_z" }
        let owner = widget.Object.Parent!
        // Skips page indicators, and the filters of the hero list, which repeat the badges of the heroes.
        where owner.Parent!.Name is not ("dots" or "toggle")
        select owner.Path).Distinct()];

    private string OwnedData() => InTransaction(static tx => string.Join('\n',
        from what in (string[])["bagView", "user_info", "heroView",
            "lord"] select tx.PlayerOf(1).Data[what]?.ToJsonString()));
}
