/*
 * Polls three keys each frame and forces the matching skill of the attacker, but only once both
 * units have been set.
 */
namespace Movra.Game;

/// <summary>In the test battle, starts the attacker's first three skills with the keys A, S and D.</summary>
public sealed class CheckHeroStuckController : Component
{
    private static readonly Key[] s_keys = [Key.A, Key.S, Key.D];

    public SceneObject? attacker { get; set; }

    public SceneObject? beAttacker { get; set; }

    /// <summary>
    /// Needs both units set and a skill that the attacker has.
    /// </summary>
    public void AddEffect(string skillID, string effectID) =>
        beAttacker!.GetEffectController().AddEffect(attacker!,
            attacker!.GetCombatController().GetSkillProp(skillID)!, effectID);

    protected override void OnFrame()
    {
        if (attacker == null || beAttacker == null)
            return;
        // Skill positions count from 1 here, so A asks for 1, S for 2 and D for 3.
        foreach (var (index, key) in s_keys.Index())
            if (InputState.Current.WasPressed(key))
                attacker.GetCombatController().ForceUseSkill(
                    SkillController.GetHeroSkillIdByPos(attacker.GetPropController().m_jsonTree, index + 1));
    }
}
