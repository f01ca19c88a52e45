namespace Movra.Game.Tests.Ui;

/// <summary>A screen that takes its settings from its template and records the calls it receives.</summary>
public sealed class TestScreen : XUI
{
    public UI_TYPE Type { get => uiType; set => uiType = value; }

    public ANIMATION_MODE Animation { get => animationMode; set => animationMode = value; }

    public MODAL_TYPE Modal { get => modal; set => modal = value; }

    public bool GoesBack { get => isNeedGoBack; set => isNeedGoBack = value; }

    public bool FailsAtStart { get; set; }

    /// <summary>The received calls in order, such as "start", "show", "restore" and "close".</summary>
    [NotInTemplate]
    public List<string> Calls { get; } = [];

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Calls.Add("show " + viewData!.GetString("text"));
    }

    public override void OnRestore(XEvent e)
    {
        Calls.Add("restore");
        base.OnRestore(e);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Calls.Add("close");
    }

    public override void OnClickScreen() => Calls.Add("click beside");

    [Callable]
    public void Note(string text) => Calls.Add("note " + text);

    public void NotCallable() => Calls.Add("not callable");

    protected override void OnStart()
    {
        base.OnStart();
        if (FailsAtStart)
            throw new InvalidOperationException("broken on purpose");
        Calls.Add("start");
    }
}
