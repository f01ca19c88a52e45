/*
 * Listens to the events of the artifact's "actor" and turns them into rage, with amounts from the
 * misc table. OnStart reads the sub type and subscribes; without an actor that has an event
 * controller, nothing is heard.
 */
namespace Movra.Game;

/// <summary>
/// Gives an artifact rage when its side uses skills. A shield also gains rage when its side is hit by plain attacks.
/// </summary>
public sealed class ArtifactCombatController : XBattleSmartBehaviour
{
    private string m_subType = "";

    public void UseSkill(XEvent e)
    {
        var user = e.ps.GetSceneObject("attacker");
        // The artifact's own skills and those of a dead user give nothing, nor do skill types
        // outside this range.
        if (user.IsAlive() && user != Object && m_subType is "spear" or "shield" or "sword" or "wand"
            && TypeOf(e) is >= SKILL_TYPE.GENERAL_SKILL and <= SKILL_TYPE.ACTIVE_SKILL and var type)
            GainRage(type);
    }

    public void BeDamage(XEvent e)
    {
        if (m_subType == "shield" && TypeOf(e) == SKILL_TYPE.GENERAL_SKILL)
            GainRage(SKILL_TYPE.GENERAL_SKILL);
    }

    protected override void OnStart()
    {
        var store = Object.GetPropController();
        m_subType = store.GetString("sub_type");
        if ((store.GetObject("actor") as SceneObject)?.FindEventController() is not { } side)
            return;
        side.SetEventListener("use_skill_end", this, UseSkill);
        side.SetEventListener("be_damage", this, BeDamage);
        // The side's controller can outlive the artifact, so its listeners are removed on death.
        Object.GetEventController().SetEventListener("die", this, _ =>
        {
            side.RemoveEventListener("use_skill_end", this, UseSkill);
            side.RemoveEventListener("be_damage", this, BeDamage);
        });
    }

    /// <summary>
    /// An unknown skill counts as type 0.
    /// </summary>
    private static SKILL_TYPE TypeOf(XEvent e) =>
        (SKILL_TYPE)(ConfigManager.GetConfig("skill", e.ps.GetString("skill_id"))?.GetInt("skill_type") ?? 0);

    /// <summary>
    /// The key joins sub type and type number: "shield" and 2 read "artifact_shield_factor_2".
    /// </summary>
    private void GainRage(SKILL_TYPE type) =>
        Object.GetCombatController().AddRage(ConfigManager.misc.GetInt($"artifact_{m_subType}_factor_{(int)type}"));
}
