namespace Movra.Game;

/// <summary>
/// Shows a message or question. The callback receives the number of the pressed button, counted from 1. If the box
/// closes without a press, the callback receives the last button's number; in mode CUSTOM_CLOSE it isn't called.
/// </summary>
[RequiresChild("Close", typeof(Button))]
public class UIMessageBox : XUI
{
    private const int MaxMessageLength = 1024;

    private int m_btnIndex;
    private JsonTree? m_ps;
    private SceneObject? close_btn;

    public UIMessageBox()
    {
        modal = MODAL_TYPE.MODAL;
        startsAtOnce = true;
    }

    /// <summary>Shows a message once the popups queued before it are closed.</summary>
    public static void ShowInQueue(string message) =>
        UIShowQueueMgr.instance.ShowUI("MessageBox",
            JsonTree.Create("mode", (int)MessageBoxMode.OK, "msg", message, "tip", "word_prompt"));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        try
        {
            Fill(e.ps);
        }
        catch (Exception fault)
        {
            GlobalManager.LogException(fault);
        }
    }

    public override void OnClose(XEvent e)
    {
        try
        {
            base.OnClose(e);
            if (m_ps is not null && GetMode(m_ps) != MessageBoxMode.CUSTOM_CLOSE)
                InvokeCallback(m_ps, m_btnIndex);
        }
        catch (Exception fault)
        {
            GlobalManager.LogException(new InvalidOperationException(
                $"UIMessageBox Error:{fault.Message},StackTrace:{fault.StackTrace},mode:{(m_ps is null ? "" : GetMode(m_ps))}", fault));
        }
    }

    public override void OnEscape()
    {
        if (IsActive())
            CloseUI();
        else
            base.OnEscape();
    }

    /// <summary>
    /// Returns the image of a button: green for the first one, which confirms, and blue for the others.
    /// </summary>
    internal static string ButtonImage(int index) => index == 0 ? "btn_green" : "btn_blue";

    protected override void OnStart()
    {
        base.OnStart();
        close_btn = FindChild("Close");
    }

    private static MessageBoxMode GetMode(JsonTree ps) => (MessageBoxMode)ps.GetInt("mode");

    private void Fill(JsonTree ps)
    {
        m_ps = ps;
        var message = Localization.Get(ps.GetString("msg"));
        xLabel("Message").Text = message.Length > MaxMessageLength ? message[..MaxMessageLength] : message;
        var tip = ps.GetString("tip");
        xLabel("tip").Text = tip.Length > 0 ? Localization.Get(tip) : "";
        FindChild("titleBar")?.SetActive(tip.Length > 0);

        var (captions, canClose) = GetButtons(GetMode(ps), ps.GetObject("btnTexts") as List<string>);
        close_btn?.SetActive(canClose);
        m_btnIndex = captions.Count;
        var images = ps.GetObject("btnImgs") as List<string> ?? [];
        var list = xWidget<XList>("btnList");
        list.Resize(captions.Count);
        for (var i = 0; i < captions.Count; i++)
        {
            var button = list[i].Object;
            var number = i + 1;
            button.GetSubObjectWidget<Label>("Text").SetTextKey(captions[i]);
            if (button.GetComponent<Button>() is { } buttonWidget)
                buttonWidget.Image = i < images.Count ? images[i] : ButtonImage(i);
            button.SetListener(() => OnButtonPressed(number));
        }
    }

    private static (List<string> Captions, bool CanClose) GetButtons(MessageBoxMode mode, List<string>? texts) =>
        mode switch
        {
            MessageBoxMode.OK => (["word_ok"], false),
            MessageBoxMode.OK_CANCEL => (["word_ok", "word_cancel"], false),
            MessageBoxMode.OK_CANCLE_CLOSE => (["word_ok", "word_cancel"], true),
            MessageBoxMode.OK_NO_CANCEL => (["word_ok", "s_no", "word_cancel"], false),
            MessageBoxMode.CUSTOM or MessageBoxMode.OK_CANCLE_CUSTOM => (texts ?? [], false),
            MessageBoxMode.CUSTOM_CLOSE or MessageBoxMode.OK_CANCLE_CLOSE_CUSTOM => (texts ?? [], texts is not null),
            _ => ([], false),
        };

    private void OnButtonPressed(int number)
    {
        m_btnIndex = number;
        var ps = m_ps;
        CloseUI();
        if (ps is not null && GetMode(ps) == MessageBoxMode.CUSTOM_CLOSE)
            InvokeCallback(ps, number);
    }

    private static void InvokeCallback(JsonTree ps, int btnIndex)
    {
        if (ps.GetObject("callback") is UIEventCallback callback)
            callback(JsonTree.Create("userdata", ps.GetObject("userdata"), "btnIndex", btnIndex));
    }
}
