namespace Movra.Game;

/// <summary>Plays an animation clip of a figure while the key A, I, R or J is held.</summary>
public sealed class AnimatorTest : Component
{
    private static readonly (Key Key, string Clip)[] s_keys = [(Key.A, "Attack1"), (Key.I, "Idle"), (Key.R, "Run"),
        (Key.J, "Attack2")];

    protected override void OnFrame()
    {
        var animator = Object.NeedInChildren<Animator>();
        foreach (var (key, clip) in s_keys)
            if (InputState.Current.IsDown(key) is var isHeld && isHeld != animator.GetBool(clip))
                animator.SetBool(clip, isHeld);
    }
}
