using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Hud;

/// <summary>Under each red mark of a young lord, as the guide leaves him, something can be taken or done.</summary>
public sealed class MarkTests()
    : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":5},"2":{"build_lv":5} } } }""")
{
    private const string Main = "UIMainUI";

    private const int MostTaps = 4;

    /// <summary>What takes something or leads there, in the order in which he tries them.</summary>
    private static readonly string[] s_waysOn =
    [
        "TakeBtn", "GetFreeItemBtn", "ActivationBtn", "UseBtn", "UseItem", "use", "turnOnce", "OneBtn", "TurnBtn",
        "OnceBtn", "ResetBtn", "tip_useBtn", "btn_select", "AKeyToGet", "btn",
    ];

    /// <summary>What begins a game or a battle, draws a hero or keeps what he writes: the rest is up to him.</summary>
    private static readonly string[] s_beginnings = ["startBtn", "btn_freePlay", "btn_play", "OK", "SaveBtn"];

    private readonly List<string> _idle = [];

    private static UIMgr Screens => UIMgr.instance;

    private static string Top => Screens.alreadyShowPanel() ? Screens.GetCurrentUI()!.uiName : Main;

    [Fact]
    public void Every_mark_leads_to_something_that_can_be_taken_or_done()
    {
        // As in the program's own configuration: no account can be bound here.
        ResourceManager.serverConfig["urge_binding"] = false;
        EnterGame();
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        Settle();
        Assert.NotEmpty(Marks(Main));
        // What has been taken in the first round may not be marked in the second.
        for (var round = 0; round < 2; round++)
            Follow([], []);
        Assert.Empty(_idle);
    }

    [Fact]
    public void The_league_is_news_while_there_is_an_alliance_to_play_it_with()
    {
        EnterGame();
        UIActivityDate.Show();
        WaitFor(static () => Screens.IsUIActive(UIActivityDate.Screen));
        Assert.False(IsMarked());
        InTransaction(static tx => Movra.Server.Alliance.Find(tx, 1)!.Admit(tx.PlayerOf(1)));
        WaitFor(IsMarked);
        InTransaction(static tx => Movra.Server.Alliance.Find(tx, 1)!.Remove(tx.PlayerOf(1)));
        WaitFor(static () => !IsMarked());

        static bool IsMarked() => Marks(UIActivityDate.Screen).Exists(static mark => mark.Contains("LEAGUE"));
    }

    /// <summary>Taps each mark that some taps bring into sight, and those that come up below it.</summary>
    private void Follow(string[] taps, List<string> known)
    {
        var screen = Go(taps);
        foreach (var mark in Marks(screen).Except(known).ToList())
        {
            Go(taps);
            var (marks, before) = (Marks(screen), Belongings());
            // It may have gone with another that stood for the same.
            if (!marks.Contains(mark))
                continue;
            Tap(mark);
            if (Belongings() != before)
                continue;
            if (Marks(Top).Except(marks).Any())
                Follow([.. taps, mark], marks);
            else if (!FindsWork(before))
                _idle.Add(mark);
        }
    }

    private bool FindsWork(string before)
    {
        var tried = new HashSet<SceneObject>();
        for (var tap = 0; tap < MostTaps && Belongings() == before; tap++)
        {
            var buttons = Screens.GetUI(Top)!.GetComponentsInChildren<Button>(includeInactive: false)
                .Where(static button => button.Enabled).Select(static button => button.Object).Except(tried).ToList();
            // Talents aren't buttons.
            if (Top == "LordTechUI" || buttons.Exists(static button => s_beginnings.Contains(button.Name)))
                return true;
            if (s_waysOn.Select(name => buttons.Find(button => button.Name == name))
                .FirstOrDefault(static way => way != null)
                is not { } way)
                return false;
            tried.Add(way);
            Tap(way);
        }
        return Belongings() != before;
    }

    private string Go(string[] taps)
    {
        Screens.ClosePanelUI();
        Settle();
        // A hero who has just come stands over everything.
        if (Top != Main)
        {
            Screens.OnEscape();
            Settle();
        }
        foreach (var mark in taps)
            Tap(mark);
        return Top;
    }

    /// <param name="mark">Its path: "/Desktop/SCREEN/...".</param>
    private void Tap(string mark) =>
        Tap(Widgets(mark.Split('/')[2]).Select(static widget => widget.Object.Parent!)
            .First(place => place.Path == mark));

    private void Tap(SceneObject place)
    {
        // An entrance's button is its icon, and the task bar's mark lies on the scroll.
        PointerEvents.Current.ClickOn(
            place.Find("BtnTask")
                ?? place.GetComponentsInChildren<Button>(includeInactive: false).FirstOrDefault()?.Object ?? place);
        Settle();
    }

    private void Settle()
    {
        foreach (var seconds in (float[])[0.5f, 1])
        {
            Host.Run(seconds);
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        }
    }

    private static IEnumerable<Widget> Widgets(string screen) =>
        Screens.GetUI(screen)?.GetComponentsInChildren<Widget>(includeInactive: false) ?? [];

    /// <summary>The paths of what is marked.</summary>
    private static List<string> Marks(string screen) => [.. (
        from widget in Widgets(screen)
        // A builder without work shows his sleep in a mark's place.
        where widget.Object.Name is "point" or "Point" && widget is not Sprite { Image: "image_z" }
        let place = widget.Object.Parent!
        // Pages have dots, too, and the heroes' filters repeat what their cells show.
        where place.Parent!.Name is not ("dots" or "toggle")
        select place.Path).Distinct()];

    private string Belongings() => InTransaction(static tx => string.Join('\n',
        from what in (string[])["bagView", "user_info", "heroView",
            "lord"] select tx.PlayerOf(1).Data[what]?.ToJsonString()));
}
