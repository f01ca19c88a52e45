namespace Movra.Game;

/// <summary>
/// Plays the clips whose names begin with "Attack". Events at certain frames of these clips time the steps of a skill.
/// </summary>
public sealed class SkillAnimationController : ClipPlayer
{
    public const string IdleClip = "AttackIdle";

    protected override void AddStates(IReadOnlyList<Clip> clips)
    {
        foreach (var clip in clips)
            if (IsAttack(clip))
                AddState(clip.Name, clip);
        AddState(IdleClip, null);
    }
}
