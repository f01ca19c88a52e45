namespace Movra.Game;

/// <summary>Short messages that disappear by themselves, the newest first.</summary>
public class UIAutoHiddenMessage : XUI
{
    private const int MinTop = 8, Gap = 6;

    private readonly List<MsgData> m_msg_list = [];
    private int m_usualTop;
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

    /// <summary>Whether a message is being shown. The screen itself stays open after the last one.</summary>
    public static bool IsSpeaking =>
        UIMgr.instance.GetUI("AutoHiddenMessageUI")?.GetComponent<UIAutoHiddenMessage>() is { m_state: STATE.SHOW };

    /// <summary>How many messages are shown at once.</summary>
    public int m_messageMaxCount { get; set; } = 3;

    /// <summary>Seconds that a message stays.</summary>
    public float m_delayTime { get; set; } = 5;

    private XList m_xlist => m_list ??= xWidget<XList>("xlist");

    /// <summary>
    /// Breaks a text after each <paramref name="max_len"/> letters; colour marks don't count as letters.
    /// </summary>
    public static string AutoLine(string msg, int max_len = 46)
    {
        if (msg.Length <= max_len)
            return msg;
        var broken = new System.Text.StringBuilder(msg.Length + 8);
        var onLine = 0;
        for (var i = 0; i < msg.Length; i++)
        {
            var mark = MarkLength(msg, i);
            if (mark > 0)
            {
                broken.Append(msg, i, mark);
                i += mark - 1;
                continue;
            }
            if (onLine == max_len && !char.IsLowSurrogate(msg[i]))
            {
                broken.Append('\n');
                onLine = 0;
            }
            broken.Append(msg[i]);
            onLine = msg[i] == '\n' ? 0 : onLine + 1;
        }
        return broken.ToString();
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
        foreach (var message in m_msg_list)
            message.Clear();
    }

    public void AddMessage(string msg, bool show_icon)
    {
        // The label breaks a text of words between them.
        msg = msg.Contains(' ') ? msg : AutoLine(msg);
        if (msg.Length > 0)
        {
            for (var i = m_msg_list.Count - 1; i > 0; i--)
                m_msg_list[i].Take(m_msg_list[i - 1]);
            m_msg_list[0].Set(msg, m_delayTime, show_icon);
        }
        m_xlist.Layout(true);
        KeepOffTitle();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_usualTop = m_xlist.Object.Need<LayoutBox>().Top ?? MinTop;
        StartSmartUpdate();
        for (var i = 0; i < m_messageMaxCount; i++)
            if (m_xlist.AddElement(true) is { } element)
                m_msg_list.Add(new MsgData(element.Object));
        // The newest message stands at the bottom.
        m_msg_list.Reverse();
    }

    protected override void SmartUpdate()
    {
        if (m_state != STATE.SHOW)
            return;
        var isAnyShown = false;
        foreach (var message in m_msg_list)
            isAnyShown |= message.PassTime(m_waitInterval);
        if (isAnyShown)
            KeepOffTitle();
        else
            m_state = STATE.HIDDEN;
    }

    /// <summary>The lines stand above a dialog's title where they would cover it.</summary>
    private void KeepOffTitle()
    {
        var lines = m_xlist.Object.Need<LayoutBox>();
        var top = m_usualTop;
        if (UIMgr.instance.GetCurrentUI()?.topFrame?.FindSubObject("titleBar")
            ?.GetComponentInChildren<Sprite>() is { } plaque
            && lines.ParentBox is { } window)
        {
            var upperEdge = window.Transform.InverseTransformPoint(plaque.WorldCorners[2]).Y;
            var above = (int)(window.LocalRect.Top - upperEdge);
            if (above < top + lines.Height && above + plaque.Height > top)
                top = Math.Max(MinTop, above - Gap - lines.Height);
        }
        lines.Top = top;
    }

    /// <summary>The length of the colour mark that begins at a place, or 0.</summary>
    private static int MarkLength(string msg, int at)
    {
        var rest = msg.AsSpan(at);
        if (rest.StartsWith("[-]"))
            return 3;
        return rest.Length >= 8 && rest[0] == '[' && rest[7] == ']' && Color.TryParseHex(rest[1..7], out _) ? 8 : 0;
    }
}
