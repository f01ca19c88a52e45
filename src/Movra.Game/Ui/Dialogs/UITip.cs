/*
 * Shows one of several panels under topFrame, picked by the "type" parameter that Open passes.
 * OnStart registers the panels in one switch group; OnShow stores the parameters, subscribes to
 * presses and calls UpdateUI, which switches to the panel, places it, fills it from "object" and
 * then keeps it on the screen. FillPanel hands the content to the method for its kind.
 * m_parameters carries the request from OnShow to UpdateUI, and OnClose drops the subscription.
 */
namespace Movra.Game;

/// <summary>Explains the touched object in a tip beside it. The next press anywhere closes the tip.</summary>
public partial class UITip : XUI
{
    private const string TipGroup = "tip";
    private const string HeadingColor = "[A45D1D]";
    private const string BodyColor = "[FE8023]";
    private const string GainColor = "[09AC01]";

    /// <summary>
    /// These names serve as the "type" of a request, as the name of a child of topFrame and as a
    /// member of the switch group. A new kind also needs a case in FillPanel, or it is treated as a
    /// suit part.
    /// </summary>
    private static readonly string[] s_panelNames =
        ["zubSuitPart", "zubLordSkill", "zubHeroSkill", "zubItem", "lbl", "effect", "zubStoneItem", "hallow"];

    private JsonTree m_parameters = JsonTree.Empty;

    public UITip() => m_clickThrough = true;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_parameters = e.ps;
        // Unsubscribing first keeps a single subscription if OnShow runs again before OnClose;
        // removing an absent handler does nothing.
        PointerEvents.Current.Pressed -= ClickScreen;
        PointerEvents.Current.Pressed += ClickScreen;
        UpdateUI();
    }

    public override void OnClose(XEvent e)
    {
        PointerEvents.Current.Pressed -= ClickScreen;
        base.OnClose(e);
    }

    public override void OnEscape()
    {
        base.OnEscape();
        Close();
    }

    public override void OnClickScreen()
    {
        base.OnClickScreen();
        Close();
    }

    public void ClickScreen(SceneObject? obj, bool pressed)
    {
        // Tips open while the pointer is held, so the release that follows arrives with false and
        // must not close the tip.
        if (pressed)
            CloseUI();
    }

    public void UpdateUI()
    {
        // Without a living touched object there is nothing to place the tip beside, so it closes
        // before a panel is chosen.
        if (m_parameters.GetSceneObject("pos_object") is not { IsBeingDestroyed: false } touched)
        {
            CloseUI();
            return;
        }
        var kind = m_parameters.GetString("type");
        SwitchUI(TipGroup, kind);
        if (!s_panelNames.Contains(kind) || topFrame?.FindSubObject(kind) is not { } panel)
            return;
        if (touched.GetComponent<LayoutBox>() is { } box)
            panel.Transform.Position = box.WorldCorners[2];
        // For "lbl" the content is a plain string; the other kinds read a tree, and a missing one
        // becomes an empty tree.
        if (kind == "lbl")
            ShowText(panel, m_parameters.GetString("object"));
        else
            FillPanel(panel, kind, m_parameters.GetSubJsonTree("object") ?? JsonTree.Empty);
        // Comes last, because the position and the size, which ShowText changes, have to be final.
        UIMgr.EnsureUIInDesktop(panel);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var kind in s_panelNames)
            AddSwitchUI(TipGroup, kind);
    }

    private void FillPanel(SceneObject panel, string kind, JsonTree content)
    {
        switch (kind)
        {
            case "zubItem":
                ShowItem(panel, content);
                break;
            case "zubStoneItem":
                ShowSoulStone(panel, content);
                break;
            case "zubHeroSkill":
                ShowHeroSkill(panel, content);
                break;
            case "hallow":
                ShowHallow(panel, content.GetString("id"));
                break;
            case "effect":
                ShowEffects(panel, content);
                break;
            // Receives just "zubLordSkill" and "zubSuitPart": UpdateUI rejects unknown kinds and
            // handles "lbl" itself.
            default:
                var box = panel.GetWidget<XZubViewBox>("zubVb");
                if (kind == "zubLordSkill")
                    box.SetLordSkill(content);
                else
                    box.SetSuitPart(content);
                ShowDescription(panel, content);
                break;
        }
    }

    private static void ShowText(SceneObject panel, string text)
    {
        var (panelWidget, label) = (panel.Need<Widget>(), panel.GetWidget<Label>("text"));
        // The text goes in before the size is read: a label of 200 by 24 then gives a panel of 228
        // by 40.
        label.Text = text;
        (panelWidget.Width, panelWidget.Height) = (label.Width + 28, label.Height + 16);
    }

    private static void ShowDescription(SceneObject panel, JsonTree content)
    {
        panel.GetWidget<Label>("name").SetTextKey(content.GetString("name"));
        panel.FindSubObjectRecursive("level_area")?.SetActive(true);
        var layout = ClearLayout(panel);
        layout.AddHorizontal().SetCSSTag("build_upgrade_effect/title")
            .AddText(Localization.Get(content.GetString("describe")), "hint_style", out _);
        layout.Layout();
    }

    private static void ShowEffects(SceneObject panel, JsonTree content)
    {
        var layout = ClearLayout(panel);
        layout.AddHorizontal().SetCSSTag("fashion_tip/txt").AddText(content.GetString("txt"));
        var effect = content.GetSubJsonTree("effect") ?? JsonTree.Empty;
        foreach (var key in effect.GetKeysArray())
        {
            var row = layout.AddHorizontal();
            row.AddVertical().SetCSSTag("fashion_tip/prop_name")
                .AddText("[B8601A]" + Localization.Get("buff_name_" + key));
            row.AddVertical().SetCSSTag("fashion_tip/prop_value")
                .AddText("[36A756]+" + PropertyFormatMgr.FormatPropValue(key, effect.GetFloat(key)));
        }
        layout.Layout();
    }

    private void ShowHallow(SceneObject panel, string id)
    {
        if (FindItem(id) is not { } item)
            return;
        ShowIconAndName(panel, item, XColorTable.ItemQualityToBBCode(item.GetInt("quality")));
        var (effects, specialEffect) = ("", "");
        if (HallowController.getHallowEffectConfig(id).GetFirstPair()?.Value is JsonTree effectRow)
        {
            var values = effectRow.GetSubJsonTree("effect") ?? JsonTree.Empty;
            foreach (var key in values.GetKeys())
            {
                // With target_f 2 and key "atk" the name comes from "buff_name_2_atk", and the
                // same "2_atk" selects the value's format.
                var buffKey = $"{effectRow.GetInt("target_f")}_{key}";
                var value = values.GetFloat(key);
                effects += $"{BodyColor}{Localization.Get("buff_name_" + buffKey)}[-] "
                    + $"{GainColor}{(value > 0 ? "+" : "")}{PropertyFormatMgr.FormatPropValue(buffKey, value)}[-]";
            }
            specialEffect =
                $"[B55006]{Localization.Get("word_specialEffect")}[-]\n{BodyColor}{Localization.Get(effectRow.GetString("extra_effect"))}[-]";
        }
        panel.GetWidget<Label>("Label").Text = $"{effects}\n\n{specialEffect}";
    }

    /// <summary>
    /// Empties the layout first, since a panel can be filled more than once and would keep the old
    /// rows. Callers add their rows and then call Layout.
    /// </summary>
    private static XLayout ClearLayout(SceneObject panel)
    {
        var layout = panel.GetWidget<XLayout>("xlayout");
        layout.Clear();
        layout.auto_adjust_size = true;
        return layout;
    }
}
