namespace Movra.Game;

/// <summary>
/// Shows a message or question. The callback receives the number of the pressed button, counted from 1. If the box
/// closes without a press, the callback receives the last button's number; in mode CUSTOM_CLOSE it isn't called.
/// </summary>
[RequiresChild("Close", typeof(Button))]
public class UIMessageBox : XUI
{
    private const int MaxMessageLength = 1024;

    private int m_buttonNumber;
    private JsonTree? m_parameters;
    private SceneObject? close_btn;

    public UIMessageBox()
    {
        modal = MODAL_TYPE.MODAL;
        startsAtOnce = true;
    }

    /// <summary>Adds a message box to the queue of popups that are shown one after another.</summary>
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
        catch (Exception exception)
        {
            GlobalManager.LogException(exception);
        }
    }

    public override void OnClose(XEvent e)
    {
        try
        {
            base.OnClose(e);
            // Closing the program is no answer.
            if (!GlobalManager.isQuitting && m_parameters is not null
                && GetMode(m_parameters) != MessageBoxMode.CUSTOM_CLOSE)
                InvokeCallback(m_parameters, m_buttonNumber);
        }
        catch (Exception exception)
        {
            GlobalManager.LogException(new InvalidOperationException(
                $"UIMessageBox Error:{exception.Message},StackTrace:{exception.StackTrace},mode:{(m_parameters is null ? "" : GetMode(m_parameters))}", exception));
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

    private static MessageBoxMode GetMode(JsonTree parameters) => (MessageBoxMode)parameters.GetInt("mode");

    private void Fill(JsonTree parameters)
    {
        m_parameters = parameters;
        var message = Localization.Get(parameters.GetString("msg"));
        xLabel("Message").Text = message.Length > MaxMessageLength ? message[..MaxMessageLength] : message;
        var titleKey = parameters.GetString("tip");
        xLabel("tip").Text = titleKey.Length > 0 ? Localization.Get(titleKey) : "";
        FindChild("titleBar")?.SetActive(titleKey.Length > 0);

        var (captions, hasCloseButton) =
            GetButtons(GetMode(parameters), parameters.GetObject("btnTexts") as List<string>);
        close_btn?.SetActive(hasCloseButton);
        m_buttonNumber = captions.Count;
        var images = parameters.GetObject("btnImgs") as List<string> ?? [];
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

    private static (List<string> Captions, bool HasCloseButton) GetButtons(MessageBoxMode mode,
        List<string>? customCaptions) =>
        mode switch
        {
            MessageBoxMode.OK => (["word_ok"], false),
            MessageBoxMode.OK_CANCEL => (["word_ok", "word_cancel"], false),
            MessageBoxMode.OK_CANCLE_CLOSE => (["word_ok", "word_cancel"], true),
            MessageBoxMode.OK_NO_CANCEL => (["word_ok", "s_no", "word_cancel"], false),
            MessageBoxMode.CUSTOM or MessageBoxMode.OK_CANCLE_CUSTOM => (customCaptions ?? [], false),
            MessageBoxMode.CUSTOM_CLOSE or MessageBoxMode.OK_CANCLE_CLOSE_CUSTOM =>
                (customCaptions ?? [], customCaptions is not null),
            _ => ([], false),
        };

    private void OnButtonPressed(int number)
    {
        m_buttonNumber = number;
        var parameters = m_parameters;
        CloseUI();
        if (parameters is not null && GetMode(parameters) == MessageBoxMode.CUSTOM_CLOSE)
            InvokeCallback(parameters, number);
    }

    private static void InvokeCallback(JsonTree parameters, int buttonNumber)
    {
        if (parameters.GetObject("callback") is UIEventCallback callback)
            callback(JsonTree.Create("userdata", parameters.GetObject("userdata"), "btnIndex", buttonNumber));
    }
}
