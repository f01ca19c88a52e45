namespace Movra.Game;

/// <summary>
/// An artifact gains rage from the skills of its side; a shield also from the plain blows that its side takes.
/// </summary>
public sealed class ArtifactCombatController : XBattleSmartBehaviour
{
    private string m_subType = "";

    public void UseSkill(XEvent e)
    {
        var user = e.ps.GetSceneObject("attacker");
        if (user.IsAlive() && user != Object && m_subType is "spear" or "shield" or "sword" or "wand"
            && TypeOf(e) is >= SKILL_TYPE.GENERAL_SKILL and <= SKILL_TYPE.ACTIVE_SKILL and var type)
            Gain(type);
    }

    public void BeDamage(XEvent e)
    {
        if (m_subType == "shield" && TypeOf(e) == SKILL_TYPE.GENERAL_SKILL)
            Gain(SKILL_TYPE.GENERAL_SKILL);
    }

    protected override void OnStart()
    {
        var store = Object.GetPropController();
        m_subType = store.GetString("sub_type");
        if ((store.GetObject("actor") as SceneObject)?.FindEventController() is not { } side)
            return;
        side.SetEventListener("use_skill_end", this, UseSkill);
        side.SetEventListener("be_damage", this, BeDamage);
        Object.GetEventController().SetEventListener("die", this, _ =>
        {
            side.RemoveEventListener("use_skill_end", this, UseSkill);
            side.RemoveEventListener("be_damage", this, BeDamage);
        });
    }

    private static SKILL_TYPE TypeOf(XEvent e) =>
        (SKILL_TYPE)(ConfigManager.GetConfig("skill", e.ps.GetString("skill_id"))?.GetInt("skill_type") ?? 0);

    private void Gain(SKILL_TYPE type) =>
        Object.GetCombatController().AddRage(ConfigManager.misc.GetInt($"artifact_{m_subType}_factor_{(int)type}"));
}
