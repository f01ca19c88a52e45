namespace Movra.Game;

/// <summary>
/// The button of a hero in a battle: his portrait, health and rage, and a light while his rage skill is ready.
/// </summary>
public class XActiveSkillButtonNew : XUIBehaviour
{
    private SceneObject? m_heroObj;
    private bool m_isRageFull;

    private XHeroHead Portrait => xWidget<XHeroHead>("vb");

    /// <summary>
    /// Returns a unit's health as a fraction of its maximum. A replayed unit has no health of its own, so its events
    /// contain the fraction.
    /// </summary>
    public static float GetHealthFraction(SceneObject unit, XEvent change) =>
        unit.FindCombatController() is { } combat
            ? Fraction(combat.GetHP(), combat.GetMaxHP())
            : change.ps.GetFloat("percent", 1);

    public SceneObject? GetHeroObj() => m_heroObj;

    /// <summary>Binds the button to a unit, and names the button's object after the hero's id.</summary>
    public void SetUnit(SceneObject unit)
    {
        var store = unit.GetPropController();
        (m_heroObj, Object.Name) = (unit, store.GetString("id"));
        SetHeroJson(store.m_jsonTree);
        Watch("hp", e => SetHpBar(GetHealthFraction(unit, e)));
        Watch("rage", e => SetRageBar(
            unit.FindCombatController() is { } combat
                ? Fraction(combat.GetRage(), combat.GetMaxRage())
                : e.ps.GetFloat("percent")));
        unit.GetEventController().SetEventListener("die", this, _ => SetGray());

        void Watch(string property, CsCallbackFunc show)
        {
            show(XEvent.Empty);
            store.SetPropertyChangeEventListener(property, this, e =>
            {
                if (!unit.IsCaptive())
                    show(e);
            });
        }
    }

    public void SetHeroJson(JsonTree hero)
    {
        Clear();
        Portrait.SetHead(hero, show_march: false);
    }

    public void Clear()
    {
        ShowRageFullFx(false);
        Portrait.Clear();
        SetHpBar(0);
        SetRageBar(0);
    }

    public void SetHpBar(float f) => xWidget<ProgressBar>("hpbar").Value = f;

    public void SetRageBar(float f) => (xWidget<ProgressBar>("ragebar").Value, m_isRageFull) = (f, f >= 1);

    public void SetCanUseSkill(bool b) => ShowRageFullFx(m_isRageFull && b);

    public void ShowRageFullFx(bool b)
    {
        var light = xSubObject("light");
        if (b && !light.ActiveSelf)
            GlobalManager.instance.guideMgr.TriggerGuide("PowerFull", Object.Name);
        light.SetActive(b);
    }

    public void SetGray()
    {
        Portrait.SetGray(true);
        m_isRageFull = false;
        ShowRageFullFx(false);
    }

    public void SetListener(Action cb) => Object.SetListener(cb);

    public void SetDoubleClickListener(Action cb) => Object.SetDoubleClikListener(_ => cb());

    private static float Fraction(float part, float whole) => whole > 0 ? Math.Min(1, part / whole) : 0;
}
