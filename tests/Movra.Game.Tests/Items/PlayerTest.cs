using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Items;

/// <summary>Base class of tests that click on the client's screens, with the loopback server.</summary>
public abstract class PlayerTest : ServerTest
{
    protected PlayerTest(string initialData, string stage = "new", string? runningEvent = null)
        : base(initialData, stage, runningEvent) =>
            Player = EnterGame();

    protected SceneObject Player { get; }

    protected PropController Store => Player.GetPropController();

    protected ZubItemController Items => Player.GetZubItemController();

    protected static bool IsOpen(string screen) => UIMgr.instance.IsUIActive(screen);

    protected int GetOwnedCount(string id) => (int)Items.GetAllKindsItemCount(id);

    protected void EnterCity()
    {
        Game.GotoState("City");
        WaitFor(static () => IsOpen("UIMainUI") && !IsOpen("CloudLoadingUI"));
    }

    /// <summary>Waits until a screen is open and no request is pending, and returns the screen.</summary>
    protected XUI Screen(string name)
    {
        WaitFor(() =>
            UIMgr.instance.GetUI(name) is { } screen && screen.Need<XUI>().IsInitOver()
            && !GlobalManager.requestMgr.isBusy);
        Host.Run(0.3f);
        return UIMgr.instance.GetUI(name)!.Need<XUI>();
    }

    protected void Click(XUI screen, string name) => Click(screen.xSubObject(name));

    /// <summary>Clicks on a widget. Fails if another widget covers it.</summary>
    protected void Click(SceneObject target) => Hold(target, null);

    /// <summary>
    /// Presses the mouse button on a widget, runs <paramref name="whilePressed"/> and releases the button.
    /// </summary>
    protected void Hold(SceneObject target, Action? whilePressed)
    {
        MoveTo(target);
        PointerEvents.Current.Press();
        whilePressed?.Invoke();
        PointerEvents.Current.Release();
        Host.Run(0.05f);
    }

    private void MoveTo(SceneObject target)
    {
        Assert.True(target.ActiveInHierarchy, target.Path + " is hidden");
        target.GetComponentInParent<ScrollView>()?.Show(target, instant: true);
        Host.Run(0.05f);
        var (camera, vertices) = (GlobalManager.uiCamera, target.Need<LayoutBox>().WorldCorners);
        var viewportPoint = camera.WorldToViewport((vertices[0] + vertices[2]) / 2);
        var pixel = new Vector2(viewportPoint.X * camera.PixelWidth, viewportPoint.Y * camera.PixelHeight);
        // Waits before a second click at the same position, because a button that costs something ignores the second
        // click of a double click.
        if (target.GetComponent<Button>() is { Pays: true }
            && Vector2.Distance(pixel, PointerEvents.Current.Pointer.Position) <= PointerEvents.Current.ClickThreshold)
            Host.Run(0.6f);
        // Waits until no loading screen covers the widget, because a timer may just have sent a request.
        WaitFor(() => PointerEvents.Current.Pick(pixel, out _)?.Path.Contains("/NetworkLoadingUI/") != true);
        Assert.Equal(target.Path, PointerEvents.Current.Pick(pixel, out _)?.Path);
        PointerEvents.Current.Move(pixel);
    }

    /// <summary>Clicks on an answer in a message box. Fails if the box doesn't ask the given question.</summary>
    protected void Answer(string question, string answer)
    {
        var box = Screen("MessageBox");
        Assert.Equal(Localization.Get(question), box.xLabel("Message").Text);
        Click(box.xWidget<XList>("btnList")
            .First(button => button.Object.NeedInChildren<Label>().Text == Localization.Get(answer)).Object);
    }

    /// <summary>Runs an action whose reply is lost, and closes the error message if there is one.</summary>
    protected void LoseReply(Action action)
    {
        Faults.AddHttpFault(null, new Fault.LostReply(), times: 3);
        action();
        WaitFor(static () => IsOpen("CommonTipUI") || !GlobalManager.requestMgr.isBusy);
        Host.Run(0.3f);
        // Some actions don't report the failure in this dialog.
        if (!IsOpen("CommonTipUI"))
            return;
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("CommonTipUI")!.Need("Close"));
        WaitFor(static () => !IsOpen("CommonTipUI"));
        Host.Run(0.1f);
    }

    protected void AgreeToPay() => Click(Screen("PlayMoneyUI"), "BuyBtn");

    protected void AgreeToPrice() => Click(Screen("BuyItemMessageBox"), "btn");

    protected void WaitForMessage(string key) => WaitFor(() =>
        UIMgr.instance.GetUI("AutoHiddenMessageUI")?.GetComponentsInChildren<Label>(includeInactive: false)
            .Any(line => line.Text == Localization.Get(key)) == true);

    protected static void ChooseNumber(XUI screen, int count) =>
        screen.xWidget<XNumSelectProcessBar>("NumSelectBar").SetNum(count);
}
