namespace Movra.Game;

/// <summary>
/// A sprite animation that tells of each picture and can loop over a part of them. Its pictures count from 1.
/// </summary>
public sealed class UISpriteAnimationEx : SpriteAnimation
{
    /// <summary>The first picture shows already, and the first step tells of it.</summary>
    private const int BeforeFirst = -1;

    private OnAnimationCallBack? animationCallBack;
    private JsonTree? userdata;

    public UISpriteAnimationEx() => FrameIndex = BeforeFirst;

    public delegate void OnAnimationCallBack(int frameIndex, JsonTree? userdata);

    /// <summary>How many pictures a loop has; -1 for all.</summary>
    public int frameCount { get; set; } = -1;

    /// <summary>
    /// The picture with which each loop after the first begins. Setting it shows the animation from there on.
    /// </summary>
    [NotInTemplate]
    public int startIndex
    {
        get => StartIndex + 1;
        set => FrameIndex = StartIndex = Math.Max(0, value - 1);
    }

    /// <summary>It is running.</summary>
    [NotInTemplate]
    public bool active
    {
        get => IsPlaying;
        set => IsPlaying = value;
    }

    /// <summary>Runs when an animation that doesn't loop stops.</summary>
    [NotInTemplate]
    public Action? endCb
    {
        get => Finished;
        set => Finished = value;
    }

    protected override int FrameEnd =>
        frameCount < 0 ? base.FrameEnd : Math.Min(base.FrameEnd, StartIndex + frameCount);

    public void SetListener(JsonTree? data, OnAnimationCallBack? cb) => (userdata, animationCallBack) = (data, cb);

    public override void ResetSprite()
    {
        base.ResetSprite();
        FrameIndex = BeforeFirst;
        ShowFrame();
    }

    protected override void Advance()
    {
        // The end's callback may start it again; that is no picture to tell of.
        var goesOn = Loop || FrameIndex + 1 < FrameEnd;
        base.Advance();
        if (goesOn)
            animationCallBack?.Invoke(FrameIndex + 1, userdata);
    }
}
