namespace Movra.Game;

/// <summary>A passive skill. It applies its effects to its targets when the battle begins, and never ends.</summary>
public class StateSkillObject(CombatController combatCtrl, string skillID) : SkillObject(combatCtrl, skillID)
{
    public override bool Start(Vector3 refPos)
    {
        base.Start(refPos);
        AddInitEffects();
        AddTargetEffects(JsonTree.Create(
            "not_flow_tip", true, "forever", true, "prefix_text", $"({Localization.Get("s_skill_type_4_desc")})",
            "flow_effect_delay", ConfigManager.misc.GetFloat("flow_effect_delay")));
        return true;
    }

    /// <param name="overrides">Parameters that override those in the table "effect".</param>
    /// <returns>The uids of the effects, with the units to which they apply.</returns>
    protected List<(SceneObject Unit, string Uid)> AddTargetEffects(JsonTree overrides)
    {
        List<(SceneObject, string)> added = [];
        XSkillExecuteState.FindTarget(unitObject, Vector3.Zero, skillProp, out var targets, out _);
        foreach (var target in targets.Where(static target => target.IsAlive()))
        {
            foreach (var entry in skillProp.GetSubJsonTreeList("target_effect"))
            {
                var context = EffectBuilder.FillEffectCreateContext(entry.GetString("id"), unitObject,
                    target, skillProp);
                context.Merge(overrides);
                added.Add((target, target.GetEffectController().AddEffect(EffectBuilder.CreateEffect(context))));
            }
        }
        return added;
    }
}
