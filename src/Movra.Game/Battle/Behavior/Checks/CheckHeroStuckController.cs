namespace Movra.Game;

/// <summary>Lets the tester of the test battle fire three skills by the keys A, S and D.</summary>
public sealed class CheckHeroStuckController : Component
{
    private static readonly (Key Key, string Skill)[] s_keys = [(Key.A, "1382"), (Key.S, "1383"), (Key.D, "1384")];

    public SceneObject? attacker { get; set; }

    public SceneObject? beAttacker { get; set; }

    public void AddEffect(string skillID, string effectID) =>
        beAttacker!.GetEffectController()!.AddEffect(attacker!, attacker!.GetCombatController()!.GetSkillProp(skillID)!, effectID);

    protected override void OnFrame()
    {
        if (attacker == null || beAttacker == null)
            return;
        foreach (var (key, skill) in s_keys)
            if (InputState.Current.WasPressed(key))
                attacker.GetCombatController()!.ForceUseSkill(skill);
    }
}
