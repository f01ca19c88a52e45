using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// Plays the sprites of an atlas whose names begin with a prefix, in the order of their names. Runs in real time and
/// advances by at most one sprite per frame.
/// </summary>
public class SpriteAnimation : Component
{
    private string _prefix = "";
    private IReadOnlyList<string>? _names;

    /// <summary>The text that the names of all sprites begin with.</summary>
    public string Prefix
    {
        get => _prefix;
        set
        {
            _prefix = value ?? "";
            _names = null;
        }
    }

    public int FramesPerSecond { get; set; } = 30;

    public bool Loop { get; set; } = true;

    /// <summary>Whether the widget takes the size of each sprite.</summary>
    public bool Snap { get; set; }

    /// <summary>The index of the sprite that <see cref="Play"/> and each new loop begin with.</summary>
    public int StartIndex { get; set; }

    public bool IsPlaying { get; set; } = true;

    /// <summary>The index of the current sprite, from 0.</summary>
    [NotInTemplate]
    public int FrameIndex { get; set; }

    /// <summary>Called when an animation that doesn't loop has shown its last sprite.</summary>
    [NotInTemplate]
    public Action? Finished { get; set; }

    /// <summary>The names of the animation's sprites, in order.</summary>
    public IReadOnlyList<string> SpriteNames => _names ??= FindNames();

    protected Sprite? Sprite => Object.GetComponent<Sprite>();

    /// <summary>The index after the last sprite, where the animation loops or ends.</summary>
    protected virtual int EndIndex => SpriteNames.Count;

    /// <summary>Seconds since the last change of the sprite.</summary>
    protected float Elapsed { get; set; }

    /// <summary>Plays the animation from <see cref="StartIndex"/>.</summary>
    public virtual void Play()
    {
        ResetSprite();
        IsPlaying = true;
    }

    public void Pause() => IsPlaying = false;

    /// <summary>
    /// Returns to the sprite at <see cref="StartIndex"/>, without starting or stopping the animation.
    /// </summary>
    public virtual void ResetSprite()
    {
        FrameIndex = StartIndex;
        Elapsed = 0;
        ShowFrame();
    }

    protected internal override void OnFrame()
    {
        if (!IsPlaying || SpriteNames.Count < 2 || FramesPerSecond < 1)
            return;
        Elapsed += Time.RealDelta;
        if (Elapsed < 1f / FramesPerSecond)
            return;
        Elapsed = Math.Min(Elapsed - 1f / FramesPerSecond, 1f / FramesPerSecond);
        Advance();
    }

    protected virtual void Advance()
    {
        if (FrameIndex + 1 < EndIndex)
            FrameIndex++;
        else if (Loop)
            FrameIndex = Math.Clamp(StartIndex, 0, SpriteNames.Count - 1);
        else
        {
            IsPlaying = false;
            Finished?.Invoke();
            return;
        }
        ShowFrame();
    }

    protected void ShowFrame()
    {
        if (Sprite is not { } sprite || SpriteNames.Count == 0)
            return;
        sprite.Image = SpriteNames[Math.Clamp(FrameIndex, 0, SpriteNames.Count - 1)];
        if (Snap)
            sprite.ResizeToImage();
    }

    private IReadOnlyList<string> FindNames()
    {
        if (Sprite is not { } sprite)
            return [];
        var atlas = sprite.Atlas != null ? sprite.Atlas : AssetStore.Current.FindSprite(sprite.Image)?.Atlas;
        return atlas?.FindByPrefix(_prefix) ?? [];
    }
}
