namespace Movra.Game;

/// <summary>
/// Shows a notice with up to two checkboxes. Some of its buttons can be disabled until the player ticks that he has
/// read the notice.
/// </summary>
public class UIMessageNotice : XUI
{
    /// <summary>The left edge of the message, with and without a checkbox beside it.</summary>
    private const int BesideCheckbox = 50, WithoutCheckbox = 10;

    private Label m_title = null!;
    private Label m_notice = null!;
    private Label m_message = null!;
    private SceneObject m_msgSelect = null!;
    private SceneObject m_msgCheck = null!;
    private SceneObject m_knowSelect = null!;
    private SceneObject m_knowCheck = null!;
    private XList m_btnList = null!;
    private List<int> unlockBtnList = [];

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
        var ps = e.ps;
        m_title.Text = Localization.Get(ps.GetString("title"));
        m_notice.Text = Localization.Get(ps.GetString("notice"));
        m_message.Text = Localization.Get(ps.GetString("message"));
        xSubObject("More").SetActive(m_message.Text != "");
        m_msgSelect.SetActive(ps.GetBool("showMsgSelect"));
        m_message.Left = m_msgSelect.ActiveSelf ? BesideCheckbox : WithoutCheckbox;
        m_msgCheck.SetActive(ps.GetBool("msgSelected"));
        m_knowSelect.SetActive(ps.GetBool("showKnowSelect"));
        m_knowCheck.SetActive(ps.GetBool("knowSelected"));
        unlockBtnList = ps.GetIntList("unlockBtnList");
        var captions = ps.GetObject("btnList") as List<string> ?? [];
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
                (ps.GetObject("cb") as XCallbackFunc)?.Invoke(
                    JsonTree.Create("btnIndex", index, "msgSelected", m_msgCheck.ActiveSelf));
            });
        }
        UpdateBtnList();
    }

    protected override void OnStart()
    {
        base.OnStart();
        (m_title, m_notice, m_message) = (xLabel("title"), xLabel("Notice"), xLabel("Message"));
        (m_msgSelect, m_knowSelect) = (xSubObject("MessageSelect"), xSubObject("Konw"));
        (m_msgCheck, m_knowCheck) = (m_msgSelect.Need("check"), m_knowSelect.Need("check"));
        m_btnList = xWidget<XList>("btnList");
        m_msgSelect.SetListener(() => m_msgCheck.SetActive(!m_msgCheck.ActiveSelf));
        m_knowSelect.SetListener(() =>
        {
            m_knowCheck.SetActive(!m_knowCheck.ActiveSelf);
            UpdateBtnList();
        });
    }

    private bool IsBtnEnable(int index) =>
        !m_knowSelect.ActiveSelf || !unlockBtnList.Contains(index) || m_knowCheck.ActiveSelf;

    private void UpdateBtnList()
    {
        for (var i = 0; i < m_btnList.count; i++)
            if (m_btnList[i].Object.GetComponent<Button>() is { } button)
                button.Enabled = IsBtnEnable(i);
    }
}
