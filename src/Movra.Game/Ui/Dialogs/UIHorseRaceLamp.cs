namespace Movra.Game;

/// <summary>The marquee on the main screen, through which the server's notices scroll one after another.</summary>
public partial class UIHorseRaceLamp : XUI
{
    private const float ScrollSpeed = 150;
    private const int ShortenedNoticeId = 32;
    private const int MaxShortenedLength = 28;

    private Label m_noticeLabel = null!;
    private Label m_prefixLabel = null!;
    private SceneObject? m_container;
    private bool isScrolling;

    public UIHorseRaceLamp()
    {
        uiType = UI_TYPE.TOP;
        m_clickThrough = true;
    }

    /// <summary>Whether notices are waiting to be shown on the main screen.</summary>
    public static bool hasWaiting => WaitingNotices.Count > 0;

    private static List<JsonTree> WaitingNotices => UIMgr.instance.waitingNotices;

    private SceneObject container => m_container ??= Object.Need("Container");

    public static void Enqueue(JsonTree msg)
    {
        // Queues the notice here instead of passing it to ShowUI, because a screen that is still opening only receives
        // the arguments of the last call.
        InsertSorted(msg);
        UIMgr.instance.ShowUI("HorseRaceLampUI");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (!isScrolling)
            container.SetActive(false);
        AddMessage(e.ps.GetSubJsonTree("msg"));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        isScrolling = false;
    }

    public void AddMessage(JsonTree? msg)
    {
        if (msg is not null)
            InsertSorted(msg);
        checkMsgList();
    }

    /// <summary>Starts to scroll the waiting notices if the main screen is open.</summary>
    public void checkMsgList()
    {
        if (WaitingNotices.Count == 0 || !UIMgr.instance.IsUIActive("UIMainUI"))
            return;
        if (!container.ActiveSelf)
        {
            m_noticeLabel.Text = "";
            xSubObject("btn").SetActive(false);
            container.SetActive(true);
        }
        NextFrameShowMsg();
    }

    protected override void OnStart()
    {
        base.OnStart();
        (m_noticeLabel, m_prefixLabel) = (xLabel("m_Txt"), xLabel("head"));
        m_prefixLabel.Text = $"[{Localization.Get("word_system")}]";
        m_noticeLabel.Object.SetListener(ShowLinkButton);
    }

    private static void InsertSorted(JsonTree msg)
    {
        var sortOrder = msg.GetInt("sort");
        var index = WaitingNotices.FindIndex(other => other.GetInt("sort") > sortOrder);
        WaitingNotices.Insert(index < 0 ? WaitingNotices.Count : index, msg);
    }

    private void NextFrameShowMsg()
    {
        if (isScrolling)
            return;
        NextFrame(_ =>
        {
            // Another notice may have started the scrolling in the same frame.
            if (isScrolling)
                return;
            isScrolling = true;
            StartRoutine(ScrollNotices());
        });
    }

    private IEnumerator ScrollNotices()
    {
        var width = xWidget<Panel>("HorseRaceLampMask").Width;
        while (WaitingNotices.Count > 0)
        {
            var msg = WaitingNotices[0];
            WaitingNotices.RemoveAt(0);
            var text = Localization.Get(msg.GetString("content")).ReplaceLineEndings("");
            if (msg.GetInt("tpId") == ShortenedNoticeId && text.Length > MaxShortenedLength)
                text = text[..MaxShortenedLength] + "...";
            m_noticeLabel.Text = text;
            var startPosition = m_noticeLabel.Transform.LocalPosition with { X = width * 0.5f };
            var distance = width + m_noticeLabel.Width;
            m_noticeLabel.Transform.LocalPosition = startPosition;
            PositionTween.Begin(m_noticeLabel.Object, distance / ScrollSpeed,
                startPosition with { X = startPosition.X - distance });
            yield return Wait.Seconds(distance / ScrollSpeed);
        }
        container.SetActive(false);
        isScrolling = false;
    }
}
