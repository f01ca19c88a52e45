/*
 * Turns the unit to its camp's attack direction and plays one cheer, then switches to "CombatOver"
 * when the cheer's time is up, or at once if the unit has none of the clips.
 */
namespace Movra.Game;

/// <summary>Plays the unit's victory cheer once.</summary>
public sealed class XHappyState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    /// <summary>
    /// In order of preference: a unit with "Jump" and "Attack2" but no "Win" plays "Jump".
    /// </summary>
    private static readonly string[] s_cheers = ["Win", "Jump", "Attack2"];

    private float m_overTime;

    public override void Start(JsonTree cfg)
    {
        ClearEffects();
        base.Start(cfg);
        if (Array.Find(s_cheers, m_animCtrl.HaveState) is { } cheer)
            m_overTime = Play(cheer, GetSoundName(cheer), restart: true);
        else
            m_behaviorCtrl.GotoState("CombatOver");
        var forward = GlobalManager.GetCampAttackDirection(unitObject);
        unitObject.SetForward(forward);
        Recorder.RecordForwardChange(unitObject, forward);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_overTime)
            m_behaviorCtrl.GotoState("CombatOver");
    }
}
