using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Items;

/// <summary>Base of tests that work the screens of items by their buttons, on a real server.</summary>
public abstract class PlayerTest : ServerTest
{
    protected PlayerTest(string beginning, string stage = "new", string? runningEvent = null)
        : base(beginning, stage, runningEvent) =>
            Player = EnterGame();

    protected SceneObject Player { get; }

    protected PropController Store => Player.GetPropController();

    protected ZubItemController Items => Player.GetZubItemController();

    protected static bool IsOpen(string screen) => UIMgr.instance.IsUIActive(screen);

    protected int Owned(string id) => (int)Items.GetAllKindsItemCount(id);

    protected void EnterCity()
    {
        Game.GotoState("City");
        WaitFor(static () => IsOpen("UIMainUI") && !IsOpen("CloudLoadingUI"));
    }

    /// <summary>Waits until a screen can be worked.</summary>
    protected XUI Screen(string name)
    {
        WaitFor(() =>
            UIMgr.instance.GetUI(name) is { } go && go.Need<XUI>().IsInitOver() && !GlobalManager.requestMgr.isBusy);
        Host.Run(0.3f);
        return UIMgr.instance.GetUI(name)!.Need<XUI>();
    }

    protected void Click(XUI screen, string name) => Click(screen.xSubObject(name));

    /// <summary>Clicks where a widget is drawn, and nothing may lie over it.</summary>
    protected void Click(SceneObject target) => Hold(target, null);

    /// <summary>As <see cref="Click(SceneObject)"/>, with the button held down until something has happened.</summary>
    protected void Hold(SceneObject target, Action? wait)
    {
        MoveTo(target);
        PointerEvents.Current.Press();
        wait?.Invoke();
        PointerEvents.Current.Release();
        Host.Run(0.05f);
    }

    private void MoveTo(SceneObject target)
    {
        Assert.True(target.ActiveInHierarchy, target.Path + " is hidden");
        target.GetComponentInParent<ScrollView>()?.Show(target, instant: true);
        Host.Run(0.05f);
        var (camera, corners) = (GlobalManager.uiCamera, target.Need<LayoutBox>().WorldCorners);
        var point = camera.WorldToViewport((corners[0] + corners[2]) / 2);
        var pixel = new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight);
        // The second press of a double click would buy nothing.
        if (target.GetComponent<Button>() is { Pays: true }
            && Vector2.Distance(pixel, PointerEvents.Current.Touch.Position) <= PointerEvents.Current.ClickThreshold)
            Host.Run(0.6f);
        // A timer may just have asked the server something.
        WaitFor(() => PointerEvents.Current.Pick(pixel, out _)?.Path.Contains("/NetworkLoadingUI/") != true);
        Assert.Equal(target.Path, PointerEvents.Current.Pick(pixel, out _)?.Path);
        PointerEvents.Current.Move(pixel);
    }

    /// <summary>Answers the question of a message box, which has to be the one of this text.</summary>
    protected void Answer(string question, string answer)
    {
        var box = Screen("MessageBox");
        Assert.Equal(Localization.Get(question), box.xLabel("Message").Text);
        Click(box.xWidget<XList>("btnList")
            .First(button => button.Object.NeedInChildren<Label>().Text == Localization.Get(answer)).Object);
    }

    /// <summary>
    /// Does something whose answer gets lost, until the player has closed the notice or the caller has given it up.
    /// </summary>
    protected void LoseReply(Action step)
    {
        Faults.Http(null, new Fault.LostReply(), times: 3);
        step();
        WaitFor(static () => IsOpen("CommonTipUI") || !GlobalManager.requestMgr.isBusy);
        Host.Run(0.3f);
        // Some callers say themselves that it failed.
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

    protected static void Choose(XUI screen, int count) =>
        screen.xWidget<XNumSelectProcessBar>("NumSelectBar").SetNum(count);
}
