namespace Movra.Game;

/// <summary>Shows short messages that disappear by themselves, the newest at the bottom.</summary>
public class UIAutoHiddenMessage : XUI
{
    private const int MinTop = 8, TitleGap = 6;

    private readonly List<MsgData> m_lines = [];
    private int m_defaultTop;
    private STATE m_state;
    private XList? m_list;

    public UIAutoHiddenMessage()
    {
        uiType = UI_TYPE.TOP;
        startsAtOnce = true;
    }

    private enum STATE
    {
        HIDDEN = 0,
        SHOW = 1,
    }

    /// <summary>
    /// Whether a message is being shown. The screen itself stays open after the last message has disappeared.
    /// </summary>
    public static bool IsShowingMessage =>
        UIMgr.instance.GetUI("AutoHiddenMessageUI")?.GetComponent<UIAutoHiddenMessage>() is { m_state: STATE.SHOW };

    /// <summary>The maximum number of messages shown at once.</summary>
    public int m_messageMaxCount { get; set; } = 3;

    /// <summary>The number of seconds for which a message is shown.</summary>
    public float m_delayTime { get; set; } = 5;

    private XList m_xlist => m_list ??= xWidget<XList>("xlist");

    /// <summary>
    /// Breaks lines that are longer than <paramref name="max_len"/> characters. Colour tags such as [FF0000] don't
    /// count.
    /// </summary>
    public static string AutoLine(string msg, int max_len = 46)
    {
        if (msg.Length <= max_len)
            return msg;
        var result = new System.Text.StringBuilder(msg.Length + 8);
        var lineLength = 0;
        for (var i = 0; i < msg.Length; i++)
        {
            var tagLength = GetColorTagLength(msg, i);
            if (tagLength > 0)
            {
                result.Append(msg, i, tagLength);
                i += tagLength - 1;
                continue;
            }
            if (lineLength == max_len && !char.IsLowSurrogate(msg[i]))
            {
                result.Append('\n');
                lineLength = 0;
            }
            result.Append(msg[i]);
            lineLength = msg[i] == '\n' ? 0 : lineLength + 1;
        }
        return result.ToString();
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_state = STATE.SHOW;
        AddMessage(Localization.Get(e.ps.GetString("msg")), e.ps.GetBool("show_icon"));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        foreach (var message in m_lines)
            message.Clear();
    }

    public void AddMessage(string msg, bool show_icon)
    {
        // Breaks lines only in text without spaces. The label wraps all other text by itself.
        msg = msg.Contains(' ') ? msg : AutoLine(msg);
        if (msg.Length > 0)
        {
            for (var i = m_lines.Count - 1; i > 0; i--)
                m_lines[i].CopyFrom(m_lines[i - 1]);
            m_lines[0].Set(msg, m_delayTime, show_icon);
        }
        m_xlist.Layout(true);
        MoveAboveDialogTitle();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_defaultTop = m_xlist.Object.Need<LayoutBox>().Top ?? MinTop;
        StartSmartUpdate();
        for (var i = 0; i < m_messageMaxCount; i++)
            if (m_xlist.AddElement(true) is { } element)
                m_lines.Add(new MsgData(element.Object));
        // Makes the bottom line the first entry, because the newest message goes into the first entry.
        m_lines.Reverse();
    }

    protected override void SmartUpdate()
    {
        if (m_state != STATE.SHOW)
            return;
        var isAnyShown = false;
        foreach (var message in m_lines)
            isAnyShown |= message.CountDown(m_waitInterval);
        if (isAnyShown)
            MoveAboveDialogTitle();
        else
            m_state = STATE.HIDDEN;
    }

    /// <summary>Shows the messages at their usual height, or above a dialog's title if they would cover it.</summary>
    private void MoveAboveDialogTitle()
    {
        var layoutBox = m_xlist.Object.Need<LayoutBox>();
        var top = m_defaultTop;
        if (UIMgr.instance.GetCurrentUI()?.topFrame?.FindSubObject("titleBar")
            ?.GetComponentInChildren<Sprite>() is { } titleBar
            && layoutBox.ParentBox is { } parentBox)
        {
            var upperEdge = parentBox.Transform.InverseTransformPoint(titleBar.WorldCorners[2]).Y;
            var titleTop = (int)(parentBox.LocalRect.Top - upperEdge);
            if (titleTop < top + layoutBox.Height && titleTop + titleBar.Height > top)
                top = Math.Max(MinTop, titleTop - TitleGap - layoutBox.Height);
        }
        layoutBox.Top = top;
    }

    /// <summary>Returns the length of the colour tag that begins at an index, or 0 if there is none.</summary>
    private static int GetColorTagLength(string msg, int index)
    {
        var rest = msg.AsSpan(index);
        if (rest.StartsWith("[-]"))
            return 3;
        return rest.Length >= 8 && rest[0] == '[' && rest[7] == ']' && Color.TryParseHex(rest[1..7], out _) ? 8 : 0;
    }
}
