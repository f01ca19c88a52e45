using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

/// <summary>Base of tests that play on the world map by tapping.</summary>
public abstract class MapTapTest(string initialData = "{}", string stage = "mid", string? runningEvent = null)
    : ServerTest(initialData, stage, runningEvent)
{
    protected static UIMgr Screens => UIMgr.instance;

    protected static WorldController World => GlobalManager.main_actor!.GetWorldController();

    protected static PropController Store => GlobalManager.main_actor!.GetPropController();

    protected void EnterMap()
    {
        EnterGame();
        UIMain.Show(false);
        Tap("UIMainUI", "World/Icon");
        WaitFor(() =>
            World.miniWorldData is not null && World.mapGridList.Count > 0 && !Screens.IsUIActive("CloudLoadingUI"));
    }

    protected void TapMarker(int x, int y, string panel)
    {
        var scroller = Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        WaitFor(() => scroller.ItemAt(x, y) != null);
        var body = scroller.ItemAt(x, y)!.Object.Need("body");
        PointerEvents.Current.ClickOn(body.NeedInChildren<TouchArea>().Object);
        WaitFor(() => Screens.IsUIActive(panel));
    }

    protected void Tap(string screen, string widget) => PointerEvents.Current.ClickOn(WaitForWidget(screen, widget));

    protected void PressOk() => PressButton("word_ok");

    /// <summary>Presses the button of the message box that shows the text with the given localisation key.</summary>
    protected void PressButton(string key) =>
        PointerEvents.Current.ClickOn(WaitForWidget("MessageBox", "btnList").Need<XList>()
        .First(button => button.Object.NeedInChildren<Label>().Text == Localization.Get(key)).Object);

    /// <summary>Waits until a screen shows a widget, and returns it.</summary>
    protected SceneObject WaitForWidget(string screen, string widget)
    {
        WaitFor(() => Screens.IsUIActive(screen));
        Host.Run(0.6f);
        WaitFor(() => !Screens.IsUIActive("NetworkLoadingUI") && Find() != null);
        return Find()!;

        // Looks only for visible widgets, because each list has a hidden template row whose widgets have the same
        // names.
        SceneObject? Find() => Screens.GetUI(screen)!.GetComponentsInChildren<Widget>(includeInactive: false)
            .Select(candidate => candidate.Object.FindStepwise(widget))
            .FirstOrDefault(found => found is { ActiveInHierarchy: true });
    }
}
