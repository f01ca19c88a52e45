/*
 * Puts a bar widget over a unit and keeps it in step with the unit's properties through change
 * listeners. OnStart calls CreateViewHub in a playback and __CreateHud otherwise, after it has set
 * m_propCtrl, which the listeners need. Both leave m_hud null if no widget is created, so the code
 * that uses it later checks for null. The methods that show rising texts pass the call to the
 * recorder before they check for a widget, so a battle without graphics is recorded too.
 * OnDestroyed calls __DestroyHUd, unless the game is quitting.
 */
namespace Movra.Game;

public sealed partial class AvatarController
{
    private const string ShowBarProperty = "show_blood_bar";

    private HudUIBehavior? m_hud;

    /// <summary>Creates the health and rage bars above a fighting unit.</summary>
    public void __CreateHud()
    {
        if (CreateHudWidget() is not { } hud)
            return;
        var combat = Object.GetCombatController();
        hud.bloodBar.SetTargetValue(combat.GetHpRatio(), false);
        Listen("hp", _ =>
        {
            // The bar still has the previous ratio here, so this must run before SetTargetValue. A
            // drop from 0.8 to 0.5 makes the unit flinch; healing from 0.5 to 0.8 doesn't.
            if (combat.GetHpRatio() < hud.bloodBar.GetTargetValue())
                ShowFlinch();
            hud.bloodBar.SetTargetValue(combat.GetHpRatio(), true);
        });
        // Divides as float to keep the fraction: 30 of 100 rage gives 0.3.
        Listen("rage", _ => hud.angerBar.SetTargetValue((float)combat.GetRage() / combat.GetMaxRage(), true));
        // A new maximum changes the ratio even if the health stays the same: 50 of 100 is 0.5, but
        // 50 of 200 is 0.25. This isn't damage, so the unit doesn't flinch. In the states "Happy"
        // and "CombatOver" the bar keeps its value.
        Object.GetEventController().SetEventListener("e_cp.max_hp", this, _ =>
        {
            if (Object.GetBehaviorController().currentStateName is not ("Happy" or "CombatOver"))
                hud.bloodBar.SetTargetValue(combat.GetHpRatio(), false);
        });
        // The bar depends on a player setting and on a property of the unit, so the same refresh
        // listens to the battle-wide event and to the property.
        GlobalManager.instance.battleEventService.SetEventListener(ShowBarProperty, this, RefreshBloodBar);
        Listen(ShowBarProperty, RefreshBloodBar);
        Listen("name", _ => RefreshName());
        Listen("show_name", _ => RefreshName());
        RefreshBloodBar(XEvent.Empty);
        RefreshName();
    }

    /// <summary>
    /// Creates the health and rage bars above a replayed unit, whose events contain fractions instead of values.
    /// </summary>
    public void CreateViewHub()
    {
        if (CreateHudWidget() is not { } hud)
            return;
        // The bar starts full if the unit has no "percent".
        hud.bloodBar.SetTargetValue(m_propCtrl.GetFloat("percent", 1), false);
        hud.nameLbl.Enabled = false;
        Listen("hp", e => hud.bloodBar.SetTargetValue(e.ps.GetFloat("percent"), true));
        Listen("rage", e => hud.angerBar.SetTargetValue(e.ps.GetFloat("percent"), true));
        // Unlike RefreshBloodBar, this ignores the player's setting and shows the rage bar
        // together with the health bar.
        Listen(ShowBarProperty, ShowBoth);
        ShowBoth(XEvent.Empty);

        void ShowBoth(XEvent e) =>
            hud.ShowBars(m_propCtrl.GetBool(ShowBarProperty), m_propCtrl.GetBool(ShowBarProperty));
    }

    public void __DestroyHUd()
    {
        if (m_hud != null)
        {
            // The service belongs to the game and not to the unit, so the listener has to be
            // removed before the unit is gone.
            GlobalManager.instance.battleEventService.RemoveEventListener(ShowBarProperty, this, RefreshBloodBar);
            XStyleMgr.instance.DestroyWidget(m_hud.Object);
        }

        m_hud = null;
    }

    public void RefreshName()
    {
        if (m_hud == null)
            return;
        m_hud.nameLbl.Enabled = m_propCtrl.GetBool("show_name");
        m_hud.nameLbl.SetTextKey(m_propCtrl.GetString("name"));
        m_hud.nameLbl.Color = XColorTable.QualityToColor(m_propCtrl.GetInt("quality"));
    }

    /// <summary>
    /// Both the player's setting and the unit's property must be on.
    /// </summary>
    public bool IsShowBloodBar() => SettingMgr.s_inst.showBattleBloodBar && m_propCtrl.GetBool(ShowBarProperty);

    /// <summary>Shows the health bar until it is hidden again. Does nothing in the city.</summary>
    public void ShowCombatBloodBar()
    {
        // Without a current state the name is null, which differs from "City", so the bar is
        // shown.
        if (GlobalManager.instance.currentBattleState?.name != "City")
            m_propCtrl.SetBool(ShowBarProperty, true);
    }

    public void HiddenCombatBloodBar() => m_propCtrl.SetBool(ShowBarProperty, false);

    public void FlowText(string text, string template, string color, int fontSize, float delay = 0)
    {
        // The rising texts have a player setting of their own, apart from the one for the health
        // bar.
        if (HasGraphics && m_hud != null && SettingMgr.s_inst.showBattleFlowText)
            m_hud.flowCtrl.AddText(text, template, color, fontSize, delay);
    }

    /// <summary>Shows the name of an effect as a rising text.</summary>
    public void FlowObjectEffectText(string name, string color, float delay = 0)
    {
        Recorder.RecordFlowObjectEffectText(Object, name, color, delay);
        if (m_hud != null)
            FlowText(Localization.Get(name), "flow_buf", color, 24, delay);
    }

    /// <summary>Shows the change of a property as a rising text. A value below 1 is shown as a percentage.</summary>
    public void FlowBuffText(string flowID, bool positive, string? prefix, float value, float delay = 0)
    {
        if (ConfigManager.GetConfig("effect_flow_tip", flowID) is not { } row)
            return;
        Recorder.RecordFlowBuffText(Object, flowID, positive, prefix ?? "", value, delay);
        if (m_hud == null)
            return;
        // The first matching case wins, so 0 gives no amount at all. 0.25 becomes a percentage,
        // which loses its decimals if they are zero; 1500.7 becomes "1500", and 1,000,000 or more
        // becomes "MAX".
        var amount = value switch
        {
            0 => "",
            < 1 => PropertyFormatMgr.FormatPropValue(value, "percent").Replace(".00%", "%", StringComparison.Ordinal),
            >= 1_000_000 => "MAX",
            _ => ((int)value).ToString(CultureInfo.InvariantCulture),
        };
        // The parts are joined without spaces, so any space has to come from the translated texts.
        var text = Translate(prefix) + Translate(row.GetString(positive ? "buf_text" : "debuf_text")) + amount;
        FlowText(text, row.GetString("template"), row.GetString(positive ? "buf_color" : "debuf_color"),
            row.GetInt("font_size"), delay);
    }

    /// <summary>
    /// Shows an event, such as a hit or an interrupted skill, as a rising text. Its row in "effect_flow_tip" contains
    /// the wording.
    /// </summary>
    public void FlowTextByID(string flowID, string text = "", float delay = 0)
    {
        if (ConfigManager.GetConfig("effect_flow_tip", flowID) is not { } row)
            return;
        Recorder.RecordFlowTextByID(Object, flowID, text, delay);
        if (m_hud == null)
            return;
        // With a "flow_type" other than 0, the text replaces "{0}" in the wording: "Lost {0}!" and
        // "12" give "Lost 12!". With 0 it follows the wording. If the wording is empty, the text
        // is shown as it is.
        if (Translate(row.GetString("buf_text")) is { Length: > 0 } wording)
            text = row.GetInt("flow_type") != 0 ? wording.Replace("{0}", text) : wording + text;
        FlowText(text, row.GetString("template"), row.GetString("buf_color"), row.GetInt("font_size"), delay);
    }

    private static string Translate(string? key) => string.IsNullOrEmpty(key) ? "" : Localization.Get(key);

    private HudUIBehavior? CreateHudWidget()
    {
        // Without graphics the first condition ends the check, so no widget is requested and m_hud
        // stays as it was.
        if (!HasGraphics || (m_hud = XStyleMgr.instance.AddWidget<HudUIBehavior>(GlobalManager.hudRoot, "Hud")) == null)
            return null;
        m_hud.Init(Object);
        var isOwn = GlobalManager.main_combat_actor != null && Object.IsMainPlayerHero();
        m_hud.bloodBar.SetBarForegroundSprite(isOwn ? "life_green" : "life_red");
        return m_hud;
    }

    private void Listen(string property, CsCallbackFunc listener) =>
        m_propCtrl.SetPropertyChangeEventListener(property, this, listener);

    /// <summary>
    /// The rage bar stays hidden outside playbacks, although its value is kept up to date.
    /// </summary>
    private void RefreshBloodBar(XEvent e) => m_hud?.ShowBars(IsShowBloodBar(), false);

    private void ShowHud(bool shown)
    {
        if (m_hud != null)
            m_hud.Object.SetActive(shown);
    }
}
