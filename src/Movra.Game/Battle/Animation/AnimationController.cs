namespace Movra.Game;

/// <summary>Plays a unit's animation clips, except those of its attacks.</summary>
public sealed class AnimationController : ClipPlayer
{
    public const string IdleClip = "Idle";

    /// <summary>Plays the death clip backwards.</summary>
    public void Reborn() => Play("Reborn");

    protected override void AddStates(IReadOnlyList<Clip> clips)
    {
        foreach (var clip in clips)
        {
            if (!IsAttack(clip))
                AddState(clip.Name, clip);
            if (clip.Name == "Death")
                AddState("Reborn", clip, isRewind: true);
        }

        m_fsm.SetDefaultState(IdleClip);
        Play(IdleClip);
    }
}
