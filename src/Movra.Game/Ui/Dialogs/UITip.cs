namespace Movra.Game;

/// <summary>Tells about what was touched, right beside it. The next press, wherever it is, closes it.</summary>
public partial class UITip : XUI
{
    private const string Group = "tip";

    private static readonly string[] s_kinds = ["zubSuitPart", "zubLordSkill", "zubHeroSkill", "zubItem", "lbl", "effect", "zubStoneItem", "hallow"];

    private JsonTree m_context = JsonTree.Empty;

    public UITip() => m_clickThrough = true;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_context = e.ps;
        PointerEvents.Current.Pressed -= ClickScreen;
        PointerEvents.Current.Pressed += ClickScreen;
        UpdateUI();
    }

    public override void OnClose(XEvent e)
    {
        PointerEvents.Current.Pressed -= ClickScreen;
        base.OnClose(e);
    }

    public void ClickScreen(SceneObject? go, bool pressed)
    {
        if (pressed)
            CloseUI();
    }

    public void UpdateUI()
    {
        var kind = m_context.GetString("type");
        if (m_context.GetSceneObject("pos_object") is not { IsDying: false } touched || topFrame?.FindSubObject(kind) is not { } panel)
        {
            CloseUI();
            return;
        }
        SwitchUI(Group, kind);
        if (m_context.GetObject("object") is string text)
            panel.GetWidget<Label>("text")!.Text = text;
        else if (m_context.GetSubJsonTree("object") is { } content)
            Fill(panel, kind, content);
        WidgetTree.Settle(panel);
        if (touched.GetComponent<Widget>() is { } place && panel.GetComponent<Widget>() is { } own)
            UIMgr.SetWidgetPosNearRef(own, place);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var kind in s_kinds)
            AddSwitchUI(Group, kind);
    }

    private static void Fill(SceneObject panel, string kind, JsonTree content)
    {
        if (kind == "hallow" && ConfigManager.GetConfig("item", content.GetString("id")) is { } row)
            content = row;
        if (panel.GetWidget<XZubViewBox>("zubVb") is { } box)
            Show(box, kind, content);
        if (panel.GetWidget<Label>("name") is { } name)
            name.Text = Localization.Get(content.GetString("name"));
        if (panel.GetWidget<XLayout>("xlayout") is not { } layout)
            return;
        layout.Clear();
        var text = kind == "effect" ? content.GetString("txt") : Localization.Get(content.GetString(content.ContainsKey("describe") ? "describe" : "desc"));
        if (text.Length > 0)
            layout.AddHorizontal().SetCSSTag("tip_desc").AddText(text);
        if (kind == "effect" && content.GetSubJsonTree("effect") is { } effect)
            AddEffects(layout, effect);
        layout.Layout();
    }

    private static void AddEffects(XLayout layout, JsonTree effect)
    {
        foreach (var key in effect.GetKeysArray())
        {
            var row = layout.AddHorizontal();
            row.AddVertical().SetCSSTag("fashion_tip/prop_name").AddText("[B8601A]" + Localization.Get("buff_name_" + key));
            row.AddVertical().SetCSSTag("fashion_tip/prop_value").AddText("[36A756]+" + PropertyFormatMgr.FormatPropValue(key, effect.GetFloat(key)));
        }
    }

    private static void Show(XZubViewBox box, string kind, JsonTree content)
    {
        switch (kind)
        {
            case "zubLordSkill":
                box.SetLordSkill(content);
                break;
            case "zubHeroSkill":
                box.SetHeroSkill(content, content.GetInt("level"), false);
                break;
            case "zubSuitPart":
                box.SetSuitPart(content);
                break;
            default:
                box.SetItem(content, true, true);
                break;
        }
    }
}
