namespace Movra.Game;

/// <summary>
/// Shows a long text, or a list of texts, that can be scrolled. The text is spread over several labels, of which only
/// those in view are active.
/// </summary>
[RequiresChild("desc0", typeof(Label))]
[RequiresChild("desc9", typeof(Label))]
public class UIRule : XUI
{
    private const int LabelCount = 10;
    private const int MaxLabelLength = 5000;
    private const string GreyTag = "[636363]";

    private readonly Label[] m_labels = new Label[LabelCount];
    private Panel m_panel = null!;
    private Widget m_textContainer = null!;

    public UIRule() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(RULE_TYPE type, string message, string title) =>
        UIMgr.instance.ShowUI("RuleUI",
            JsonTree.Create("type", (int)type, "message", message, "title", title, "is_list", false));

    public static void Show(List<string> msg_list, string title) =>
        UIMgr.instance.ShowUI("RuleUI", JsonTree.Create("msg_list", msg_list, "title", title, "is_list", true));

    public static string RemoveStartString(string str, string startStr) =>
        str.StartsWith(startStr, StringComparison.Ordinal) ? str[startStr.Length..] : str;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var parameters = e.ps;
        xLabel("titleBG").Text = Localization.Get(parameters.GetString("title"));
        if (parameters.GetBool("is_list"))
            UpdateText(parameters.GetObject("msg_list") as List<string>);
        else
            UpdateText(GetRuleText((RULE_TYPE)parameters.GetInt("type"), parameters.GetString("message")));
    }

    public void UpdateText(string? message)
    {
        var text = message ?? "";
        FillLabels(i =>
        {
            var start = Math.Min(i * MaxLabelLength, text.Length);
            return text.Substring(start, Math.Min(MaxLabelLength, text.Length - start));
        }, static chunk => RemoveStartString(RemoveStartString(chunk, "[-]"), "\n"));
    }

    public void UpdateText(List<string>? msgList) =>
        FillLabels(i => msgList is not null && i < msgList.Count ? msgList[i] ?? "" : "",
            static text => RemoveStartString(text, "\n"));

    /// <summary>Activates only the labels that are in view.</summary>
    public void OnMove(Panel panel)
    {
        var viewRect = panel.LocalRect;
        foreach (var label in m_labels)
        {
            var bounds = WidgetTree.GetBounds(label.Object, panel.Object);
            label.Object.SetActive(label.Text.Length > 0 && bounds.Top >= viewRect.Y && bounds.Y <= viewRect.Top);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_panel = xWidget<Panel>("DescPanel");
        m_textContainer = xSubObject("texts").Need<Widget>();
        for (var i = 0; i < LabelCount; i++)
            m_labels[i] = xLabel("desc" + i);
        m_panel.ClipMoved = OnMove;
    }

    private static string GetRuleText(RULE_TYPE type, string message) => type switch
    {
        RULE_TYPE.UNION_HELP => Localization.Get("clan_function_45"),
        RULE_TYPE.ALCHEMY => Localization.Get("alchemy_9"),
        RULE_TYPE.WONDER_PROVINC => Localization.Get("Maincity_105"),
        RULE_TYPE.SHIP_SHOP => string.Join('\n',
            Localization.Get("ship_function_11"), Localization.Get("ship_function_12"),
            Localization.Get("ship_function_13")),
        RULE_TYPE.SEVENDAY_RULE => Localization.Get("Sdaytask_rule_tips"),
        RULE_TYPE.LEGION_RULE => Localization.Get("new_legion_tips1"),
        RULE_TYPE.Level => Localization.Get("Hangup_Desc"),
        RULE_TYPE.FRIEND => Localization.Get("Friend_System_tips1"),
        _ => message,
    };

    private void FillLabels(Func<int, string> getText, Func<string, string> trim)
    {
        // Gives each label a fixed position, because a layout column would leave no space for inactive labels. Their
        // container gets the total height, which scrolling needs.
        var height = 0;
        for (var i = 0; i < LabelCount; i++)
        {
            var label = m_labels[i];
            var text = getText(i);
            label.Object.SetActive(true);
            label.Text = text.Length > 0 ? GreyTag + trim(text) : "";
            label.Top = height;
            if (text.Length > 0)
                height += (int)MathF.Ceiling(label.Height);
        }
        m_textContainer.Height = Math.Max(1, height);
        WidgetLayout.Current.Update();
        m_panel.Object.Need<ScrollView>().ResetPosition();
        OnMove(m_panel);
    }
}
