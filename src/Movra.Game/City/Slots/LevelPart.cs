namespace Movra.Game;

/// <summary>A part of a building's model that is only visible at certain levels.</summary>
public sealed class LevelPart : Component
{
    public int From { get; set; } = 1;

    public int To { get; set; } = int.MaxValue;

    public void Show(int level) => Object.SetActive(level >= From && level <= To);

    // Starts with the appearance of level 1, because nothing calls Show when the model is used in a pre-rendered
    // picture.
    protected override void OnCreated() => Show(1);
}
