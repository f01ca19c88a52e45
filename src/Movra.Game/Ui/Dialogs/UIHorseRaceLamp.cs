namespace Movra.Game;

/// <summary>The strip on the main screen through which the server's notices scroll, one after another.</summary>
public partial class UIHorseRaceLamp : XUI
{
    private const float Speed = 150;
    private const int ShortenedNoticeId = 32;
    private const int MaxShortenedLength = 28;

    private Label m_Txt = null!;
    private Label m_Head = null!;
    private SceneObject? m_container;
    private bool isScrolling;

    public UIHorseRaceLamp()
    {
        uiType = UI_TYPE.TOP;
        m_clickThrough = true;
    }

    /// <summary>Whether notices are waiting to be shown on the main screen.</summary>
    public static bool hasWaiting => m_msgList.Count > 0;

    private static List<JsonTree> m_msgList => UIMgr.instance.waitingNotices;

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

    public void checkMsgList()
    {
        if (m_msgList.Count == 0 || !UIMgr.instance.IsUIActive("UIMainUI"))
            return;
        if (!container.ActiveSelf)
        {
            m_Txt.Text = "";
            xSubObject("btn").SetActive(false);
            container.SetActive(true);
        }
        NextFrameShowMsg();
    }

    protected override void OnStart()
    {
        base.OnStart();
        (m_Txt, m_Head) = (xLabel("m_Txt"), xLabel("head"));
        m_Head.Text = $"[{Localization.Get("word_system")}]";
        m_Txt.Object.SetListener(ShowLinkButton);
    }

    private static void InsertSorted(JsonTree msg)
    {
        var sort = msg.GetInt("sort");
        var index = m_msgList.FindIndex(other => other.GetInt("sort") > sort);
        m_msgList.Insert(index < 0 ? m_msgList.Count : index, msg);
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
        while (m_msgList.Count > 0)
        {
            var msg = m_msgList[0];
            m_msgList.RemoveAt(0);
            var text = Localization.Get(msg.GetString("content")).ReplaceLineEndings("");
            if (msg.GetInt("tpId") == ShortenedNoticeId && text.Length > MaxShortenedLength)
                text = text[..MaxShortenedLength] + "...";
            m_Txt.Text = text;
            var start = m_Txt.Transform.LocalPosition with { X = width * 0.5f };
            var distance = width + m_Txt.Width;
            m_Txt.Transform.LocalPosition = start;
            PositionTween.Begin(m_Txt.Object, distance / Speed, start with { X = start.X - distance });
            yield return Wait.Seconds(distance / Speed);
        }
        container.SetActive(false);
        isScrolling = false;
    }
}
