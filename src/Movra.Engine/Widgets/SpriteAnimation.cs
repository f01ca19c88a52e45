using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows one after another the sprites of an atlas whose names begin alike, in the order of their names. It runs in
/// real time, one picture a frame at the most.
/// </summary>
public class SpriteAnimation : Component
{
    private string _prefix = "";
    private IReadOnlyList<string>? _names;

    /// <summary>What the names of the sprites begin with.</summary>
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

    /// <summary>The widget takes the size of each picture.</summary>
    public bool Snap { get; set; }

    /// <summary>The picture after which a loop begins anew, and that <see cref="Play"/> begins with; from 0.</summary>
    public int StartIndex { get; set; }

    public bool IsPlaying { get; set; } = true;

    /// <summary>The picture that is shown, from 0.</summary>
    [NotInTemplate]
    public int FrameIndex { get; set; }

    /// <summary>Runs when an animation that doesn't loop has shown its last picture.</summary>
    [NotInTemplate]
    public Action? Finished { get; set; }

    /// <summary>The sprites in order.</summary>
    public IReadOnlyList<string> SpriteNames => _names ??= FindNames();

    protected Sprite? Sprite => Object.GetComponent<Sprite>();

    /// <summary>The number of pictures after which it loops or ends.</summary>
    protected virtual int FrameEnd => SpriteNames.Count;

    /// <summary>Seconds since the last picture.</summary>
    protected float Elapsed { get; set; }

    /// <summary>Plays from the start.</summary>
    public virtual void Play()
    {
        ResetSprite();
        IsPlaying = true;
    }

    public void Pause() => IsPlaying = false;

    /// <summary>Shows the first picture, playing or not.</summary>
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
        if (FrameIndex + 1 < FrameEnd)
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
            sprite.MakePixelPerfect();
    }

    private IReadOnlyList<string> FindNames()
    {
        if (Sprite is not { } sprite)
            return [];
        var atlas = sprite.Atlas != null ? sprite.Atlas : AssetStore.Current.FindSprite(sprite.Image)?.Atlas;
        return atlas?.FindByPrefix(_prefix) ?? [];
    }
}
