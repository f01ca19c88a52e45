namespace Movra.Game;

/// <summary>
/// Shows a notice with up to two checkboxes. Some of its buttons can be disabled until the player confirms, in one of
/// the checkboxes, that he has read the notice.
/// </summary>
public class UIMessageNotice : XUI
{
    /// <summary>The left edge of the message, with and without a checkbox beside it.</summary>
    private const int LeftBesideCheckbox = 50, LeftWithoutCheckbox = 10;

    private Label m_title = null!;
    private Label m_notice = null!;
    private Label m_message = null!;
    private SceneObject m_messageCheckbox = null!;
    private SceneObject m_messageCheckMark = null!;
    private SceneObject m_readCheckbox = null!;
    private SceneObject m_readCheckMark = null!;
    private XList m_btnList = null!;
    private List<int> unlockBtnList = [];

    /// <param name="showMsgSelect">Whether to show a checkbox beside the message.</param>
    /// <param name="showKnowSelect">Whether to show a checkbox "I have read the notice".</param>
    /// <param name="unlockBtnList">The indexes of the buttons that stay disabled until the player confirms that he has
    /// read the notice.</param>
    public static void Show(
        string notice, string message, bool showMsgSelect = false, bool msgSelected = false,
        bool showKnowSelect = false, bool knowSelected = false,
        List<string>? btnList = null, string title = "word_prompt", List<int>? unlockBtnList = null,
        XCallbackFunc? cb = null) =>
        Show(title, notice, message, showMsgSelect, msgSelected, showKnowSelect, knowSelected, btnList,
            unlockBtnList, cb);

    public static void Show(
        string title, string notice, string message, bool showMsgSelect, bool msgSelected, bool showKnowSelect,
        bool knowSelected, List<string>? btnList, List<int>? unlockBtnList = null, XCallbackFunc? cb = null) =>
        UIMgr.instance.ShowUI("MessageNotice", JsonTree.Create(
            "title", title, "notice", notice, "message", message, "showMsgSelect", showMsgSelect,
            "msgSelected", msgSelected, "showKnowSelect", showKnowSelect, "knowSelected", knowSelected,
            "btnList", btnList, "unlockBtnList", unlockBtnList, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var parameters = e.ps;
        m_title.Text = Localization.Get(parameters.GetString("title"));
        m_notice.Text = Localization.Get(parameters.GetString("notice"));
        m_message.Text = Localization.Get(parameters.GetString("message"));
        xSubObject("More").SetActive(m_message.Text != "");
        m_messageCheckbox.SetActive(parameters.GetBool("showMsgSelect"));
        m_message.Left = m_messageCheckbox.ActiveSelf ? LeftBesideCheckbox : LeftWithoutCheckbox;
        m_messageCheckMark.SetActive(parameters.GetBool("msgSelected"));
        m_readCheckbox.SetActive(parameters.GetBool("showKnowSelect"));
        m_readCheckMark.SetActive(parameters.GetBool("knowSelected"));
        unlockBtnList = parameters.GetIntList("unlockBtnList");
        var captions = parameters.GetObject("btnList") as List<string> ?? [];
        m_btnList.Resize(captions.Count);
        for (var i = 0; i < captions.Count; i++)
        {
            var (button, index) = (m_btnList[i].Object, i);
            button.Name = i.ToString(CultureInfo.InvariantCulture);
            button.GetSubObjectWidget<Label>("Text").SetTextKey(captions[i]);
            button.Need<Button>().Image = UIMessageBox.ButtonImage(i);
            button.SetListener(() =>
            {
                CloseUI();
                (parameters.GetObject("cb") as XCallbackFunc)?.Invoke(
                    JsonTree.Create("btnIndex", index, "msgSelected", m_messageCheckMark.ActiveSelf));
            });
        }
        UpdateBtnList();
    }

    protected override void OnStart()
    {
        base.OnStart();
        (m_title, m_notice, m_message) = (xLabel("title"), xLabel("Notice"), xLabel("Message"));
        (m_messageCheckbox, m_readCheckbox) = (xSubObject("MessageSelect"), xSubObject("Konw"));
        (m_messageCheckMark, m_readCheckMark) = (m_messageCheckbox.Need("check"), m_readCheckbox.Need("check"));
        m_btnList = xWidget<XList>("btnList");
        m_messageCheckbox.SetListener(() => m_messageCheckMark.SetActive(!m_messageCheckMark.ActiveSelf));
        m_readCheckbox.SetListener(() =>
        {
            m_readCheckMark.SetActive(!m_readCheckMark.ActiveSelf);
            UpdateBtnList();
        });
    }

    private bool IsBtnEnable(int index) =>
        !m_readCheckbox.ActiveSelf || !unlockBtnList.Contains(index) || m_readCheckMark.ActiveSelf;

    private void UpdateBtnList()
    {
        for (var i = 0; i < m_btnList.count; i++)
            if (m_btnList[i].Object.GetComponent<Button>() is { } button)
                button.Enabled = IsBtnEnable(i);
    }
}
