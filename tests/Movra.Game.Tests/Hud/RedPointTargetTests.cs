using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Hud;

/// <summary>
/// Follows every red point of a player who has just finished the guide. Each has to lead to something that he can claim
/// or do.
/// </summary>
public sealed class RedPointTargetTests()
    : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":5},"2":{"build_lv":5} } } }""")
{
    private const string Main = "UIMainUI";

    private const int MaxTaps = 4;

    /// <summary>
    /// Names of buttons that claim or do something, or lead there, in the order in which the test tries them.
    /// </summary>
    private static readonly string[] s_actionButtons =
    [
        "TakeBtn", "GetFreeItemBtn", "ActivationBtn", "UseBtn", "UseItem", "use", "turnOnce", "OneBtn", "TurnBtn",
        "OnceBtn", "ResetBtn", "tip_useBtn", "btn_select", "AKeyToGet", "btn",
    ];

    /// <summary>
    /// Names of buttons that start a game or a battle, draw a hero or save a text. They justify a red point, so the
    /// test needn't click them.
    /// </summary>
    private static readonly string[] s_finalButtons = ["startBtn", "btn_freePlay", "btn_play", "OK", "SaveBtn"];

    private readonly List<string> _pointless = [];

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
        // Follows all red points twice, because what was claimed in the first round mustn't be marked in the second.
        for (var round = 0; round < 2; round++)
            FollowRedPoints([], []);
        Assert.Empty(_pointless);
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

    /// <summary>Follows each red point that is visible after the given taps, and then those that it leads to.</summary>
    private void FollowRedPoints(string[] taps, List<string> known)
    {
        var screen = TapThrough(taps);
        foreach (var redPoint in RedPointsOn(screen).Except(known).ToList())
        {
            TapThrough(taps);
            var (redPoints, before) = (RedPointsOn(screen), OwnedData());
            // This red point may have disappeared together with another one for the same thing.
            if (!redPoints.Contains(redPoint))
                continue;
            Tap(redPoint);
            if (OwnedData() != before)
                continue;
            if (RedPointsOn(TopScreen).Except(redPoints).Any())
                FollowRedPoints([.. taps, redPoint], redPoints);
            else if (!LeadsToAction(before))
                _pointless.Add(redPoint);
        }
    }

    private bool LeadsToAction(string before)
    {
        var tried = new HashSet<SceneObject>();
        for (var tap = 0; tap < MaxTaps && OwnedData() == before; tap++)
        {
            var buttons = Screens.GetUI(TopScreen)!.GetComponentsInChildren<Button>(includeInactive: false)
                .Where(static button => button.Enabled).Select(static button => button.Object).Except(tried).ToList();
            // The talents on this screen can be chosen, but they aren't buttons.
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
        // The presentation of a new hero may still cover the main screen.
        if (TopScreen != Main)
        {
            Screens.OnEscape();
            WaitUntilIdle();
        }
        foreach (var redPoint in taps)
            Tap(redPoint);
        return TopScreen;
    }

    /// <param name="redPoint">The path of the widget with the red point: "/Desktop/SCREEN/...".</param>
    private void Tap(string redPoint) =>
        Tap(Widgets(redPoint.Split('/')[2]).Select(static widget => widget.Object.Parent!)
            .First(place => place.Path == redPoint));

    private void Tap(SceneObject place)
    {
        // Clicks the button within the widget: an entrance's button is its icon, and the task bar's is "BtnTask".
        PointerEvents.Current.ClickOn(
            place.Find("BtnTask")
                ?? place.GetComponentsInChildren<Button>(includeInactive: false).FirstOrDefault()?.Object ?? place);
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

    /// <summary>Returns the paths of the widgets that have a red point.</summary>
    private static List<string> RedPointsOn(string screen) => [.. (
        from widget in Widgets(screen)
        // The entrance of an idle hired builder shows a "z" instead of a red point.
        where widget.Object.Name is "point" or "Point" && widget is not Sprite { Image: "image_z" }
        let place = widget.Object.Parent!
        // Skips the dots that count pages, and the filters of heroes, which repeat the red points of the cells.
        where place.Parent!.Name is not ("dots" or "toggle")
        select place.Path).Distinct()];

    private string OwnedData() => InTransaction(static tx => string.Join('\n',
        from what in (string[])["bagView", "user_info", "heroView",
            "lord"] select tx.PlayerOf(1).Data[what]?.ToJsonString()));
}
