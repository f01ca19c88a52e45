namespace Movra.Game;

/// <summary>Explains what the augmented-reality view needs, and asks whether the player agrees.</summary>
[RequiresChild("Label1", typeof(Label))]
[RequiresChild("Label2", typeof(Label))]
[RequiresChild("Label3", typeof(Label))]
[RequiresChild("Label4", typeof(Label))]
public class UIARTip : XUI
{
    private Action<bool>? m_cb;

    public UIARTip() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public enum States
    {
        Unsupported = 0,
        Install = 1,
        RequestCamera = 2,
        STORAGE_PHOTO = 3,
        STORAGE_VIDEO = 4,
        STORAGE_VIDEO_AND_MICROPHONE = 5,
    }

    /// <param name="cb">Called once with whether the player agrees.</param>
    public static void ShowUI(States state, Action<bool>? cb) =>
        UIMgr.instance.ShowUI("ARTipUI", JsonTree.Create("state", (int)state, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_cb = e.ps.GetObject("cb") as Action<bool>;
        var state = (States)e.ps.GetInt("state", (int)States.RequestCamera);
        // The label to show, its text, and whether the text is a question.
        var (label, text, needsAnswer) = state switch
        {
            States.Unsupported => ("Label3", "Unsupported...", false),
            States.Install => ("Label3", "installing...", false),
            States.STORAGE_PHOTO => ("Label4", "AR_photo_tips5", true),
            States.STORAGE_VIDEO => ("Label4", "need_authorization_album", true),
            States.STORAGE_VIDEO_AND_MICROPHONE => ("Label4", "need_authorization_micro", true),
            _ => ("Label1", "", true),
        };
        for (var i = 1; i <= 4; i++)
            xSubObject($"Label{i}").SetActive(label == $"Label{i}" || (i == 2 && label == "Label1"));
        xLabel(label).SetTextKey(text);
        xSubObject("btn_agree").SetActive(needsAnswer);
        xSubObject("Close").SetActive(state != States.Install);
    }

    public override void OnClose(XEvent e)
    {
        Answer(false);
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn_agree").SetListener(() =>
        {
            var cb = m_cb;
            m_cb = null;
            CloseUI();
            cb?.Invoke(true);
        });
    }

    private void Answer(bool agreed)
    {
        var cb = m_cb;
        m_cb = null;
        cb?.Invoke(agreed);
    }
}
