namespace Movra.Game;

/// <summary>
/// A sprite animation that reports each frame and can repeat only some of its frames. Its frames are numbered from 1.
/// </summary>
public sealed class UISpriteAnimationEx : SpriteAnimation
{
    /// <summary>
    /// The initial frame index. The first frame is visible from the start, but only the first step reports it.
    /// </summary>
    private const int BeforeFirst = -1;

    private OnAnimationCallBack? animationCallBack;
    private JsonTree? userdata;

    public UISpriteAnimationEx() => FrameIndex = BeforeFirst;

    public delegate void OnAnimationCallBack(int frameIndex, JsonTree? userdata);

    /// <summary>The number of frames to play from <see cref="startIndex"/>; -1 for all.</summary>
    public int frameCount { get; set; } = -1;

    /// <summary>
    /// The frame at which each repetition begins. Setting it also continues the animation from that frame.
    /// </summary>
    [NotInTemplate]
    public int startIndex
    {
        get => StartIndex + 1;
        set => FrameIndex = StartIndex = Math.Max(0, value - 1);
    }

    /// <summary>Whether the animation is running.</summary>
    [NotInTemplate]
    public bool active
    {
        get => IsPlaying;
        set => IsPlaying = value;
    }

    /// <summary>Called when an animation that doesn't loop has ended.</summary>
    [NotInTemplate]
    public Action? endCb
    {
        get => Finished;
        set => Finished = value;
    }

    protected override int EndIndex =>
        frameCount < 0 ? base.EndIndex : Math.Min(base.EndIndex, StartIndex + frameCount);

    public void SetListener(JsonTree? data, OnAnimationCallBack? cb) => (userdata, animationCallBack) = (data, cb);

    public override void ResetSprite()
    {
        base.ResetSprite();
        FrameIndex = BeforeFirst;
        ShowFrame();
    }

    protected override void Advance()
    {
        // Checked first, because the end callback may restart the animation. The end itself isn't reported as a frame.
        var continues = Loop || FrameIndex + 1 < EndIndex;
        base.Advance();
        if (continues)
            animationCallBack?.Invoke(FrameIndex + 1, userdata);
    }
}
