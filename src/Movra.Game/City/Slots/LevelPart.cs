namespace Movra.Game;

/// <summary>A part of a building that only some of its levels have.</summary>
public sealed class LevelPart : Component
{
    public int From { get; set; } = 1;

    public int To { get; set; } = int.MaxValue;

    public void Show(int level) => Object.SetActive(level >= From && level <= To);

    // Where nobody tells the level, as in a baked picture, it is the first.
    protected override void OnCreated() => Show(1);
}
