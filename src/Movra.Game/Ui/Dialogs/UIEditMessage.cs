namespace Movra.Game;

/// <summary>
/// Lets the player edit a text. Confirming it can be limited to a number of times a day, and locked until a given
/// time.
/// </summary>
public class UIEditMessage : XUI
{
    private int m_unlockTime;
    private int m_timesLeft;
    private UIEventCallback? m_cb;
    private string m_btn_key = "";

    public UIEditMessage() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="title">The text key of the title. <paramref name="btn_key"/> is a text key too.</param>
    /// <param name="cb">Called with the new text as "content".</param>
    /// <param name="next_time">The server time from which the text can be confirmed.</param>
    /// <param name="times">How often the text can still be confirmed today. The confirm button needs at least 1; a
    /// negative number isn't shown.</param>
    public static void Show(string title, string content, UIEventCallback? cb, int next_time, int times,
        string btn_key) =>
            UIMgr.instance.ShowUI("EditMessageUI", JsonTree.Create(
                "title", title, "content", content, "cb", cb, "next_time", next_time, "times", times,
                "btn_key", btn_key));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var parameters = e.ps;
        (m_unlockTime, m_timesLeft) = (parameters.GetInt("next_time"), parameters.GetInt("times"));
        (m_cb, m_btn_key) = (parameters.GetUIEventCallback("cb"), parameters.GetString("btn_key"));
        xLabel("TitleLabel").SetTextKey(parameters.GetString("title"));
        xWidget<TextInput>("Message").Text = parameters.GetString("content");
        xWidget<TextInput>("Message").Focus();
        SetBtnState();
    }

    /// <summary>
    /// Updates the confirm button, the time the player has to wait and the number of confirmations left.
    /// </summary>
    public void SetBtnState()
    {
        var secondsToWait = m_unlockTime - TimeMgr.instance.GetTimeStamp();
        var countdown = xWidget<XCountdown>("xcountdown");
        var caption = xLabel("Text");
        countdown.Object.SetActive(secondsToWait > 0);
        caption.Object.SetActive(secondsToWait <= 0);
        caption.SetTextKey(m_btn_key);
        if (secondsToWait > 0)
            countdown.StartCountdown(secondsToWait, SetBtnState);
        else
            countdown.StopCountDown();

        var tip = xLabel("TipLbl");
        tip.Object.SetActive(m_timesLeft >= 0);
        tip.Text = $"[636363]{Localization.NameValue(Localization.Get("word_times_today"), "")}[-]"
            + $"{(m_timesLeft > 0 ? "[36A756]" : "[C83B3B]")}{m_timesLeft}[-]";

        var okButton = xButton("OK");
        okButton.Enabled = secondsToWait <= 0 && m_timesLeft > 0;
        okButton.Object.GetComponent<Sprite>().SetGrey(!okButton.Enabled);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("OK").SetListener(() =>
        {
            if (m_cb is not { } cb)
                return;
            CloseUI();
            cb(JsonTree.Create("content", xWidget<TextInput>("Message").Text));
        });
    }
}
