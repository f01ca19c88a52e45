using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>Under each red mark of a young lord, as the guide leaves him, something can be taken or done.</summary>
public sealed class MarkTests() : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":5},"2":{"build_lv":5} } } }""")
{
    private const string Main = "UIMainUI";

    private const int MostTaps = 4;

    /// <summary>What takes something or leads there, in the order in which he tries them.</summary>
    private static readonly string[] s_waysOn =
    [
        "TakeBtn", "GetFreeItemBtn", "ActivationBtn", "UseBtn", "UseItem", "use", "turnOnce", "OneBtn", "TurnBtn", "OnceBtn", "ResetBtn",
        "tip_useBtn", "btn_select",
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
        Follow([], []);
        Assert.Empty(_idle);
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
            Tap(Find(mark)!);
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
        for (var tap = 0; tap < MostTaps && Belongings() == before; tap++)
        {
            var buttons = Screens.GetUI(Top)!.GetComponentsInChildren<Button>(includeInactive: false)
                .Where(static button => button.Enabled).Select(static button => button.Object).ToList();
            if (buttons.Exists(static button => s_beginnings.Contains(button.Name)))
                return true;
            if (s_waysOn.Select(name => buttons.Find(button => button.Name == name)).FirstOrDefault(static way => way != null) is not { } way)
                return false;
            Tap(way);
        }
        return Belongings() != before;
    }

    private string Go(string[] taps)
    {
        Screens.ClosePanelUI();
        Settle();
        foreach (var mark in taps)
            Tap(Find(mark)!);
        return taps.Length > 0 ? Top : Main;
    }

    private void Tap(SceneObject place)
    {
        // An entrance's button is its icon.
        PointerEvents.Current.ClickOn(place.GetComponentsInChildren<Button>(includeInactive: false).FirstOrDefault()?.Object ?? place);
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

    private static List<string> Marks(string screen) => [.. Screens.GetUI(screen)!.GetComponentsInChildren<Widget>(includeInactive: false)
        .Where(static widget => widget.Object.Name is "point" or "Point")
        .Select(static widget => widget.Object.Parent!.Path["/Desktop/".Length..])
        // Pages have dots, too, and the heroes' filters repeat what their cells show.
        .Where(static mark => !mark.Contains("/dots/") && !mark.Contains("/toggle/")).Distinct()];

    private static SceneObject? Find(string mark) => mark.Split('/', 2) is [var screen, var path] ? Screens.GetUI(screen)?.Find(path) : null;

    private string Belongings() => InTurn(static turn => string.Join('\n',
        from what in (string[])["bagView", "user_info", "heroView", "lord"] select turn.PlayerOf(1).Data[what]?.ToJsonString()));
}
