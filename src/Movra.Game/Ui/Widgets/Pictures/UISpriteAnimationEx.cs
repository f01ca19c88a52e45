namespace Movra.Game;

/// <summary>A sprite animation that tells of each picture and can loop over a part of them. Its pictures count from 1.</summary>
public sealed class UISpriteAnimationEx : SpriteAnimation
{
    private OnAnimationCallBack? animationCallBack;
    private JsonTree? userdata;

    public delegate void OnAnimationCallBack(int frameIndex, JsonTree? userdata);

    /// <summary>How many pictures a loop has; -1 for all.</summary>
    public int frameCount { get; set; } = -1;

    /// <summary>The picture with which each loop after the first begins. Setting it shows the animation from there on.</summary>
    [NotInTemplate]
    public int startIndex
    {
        get => StartIndex + 1;
        set => FrameIndex = StartIndex = Math.Max(0, value - 1);
    }

    protected override int FrameEnd => frameCount < 0 ? base.FrameEnd : Math.Min(base.FrameEnd, StartIndex + frameCount);

    public void SetListener(JsonTree? data, OnAnimationCallBack? cb) => (userdata, animationCallBack) = (data, cb);

    public override void ResetSprite()
    {
        base.ResetSprite();
        FrameIndex = 0;
        ShowFrame();
    }

    protected override void Advance()
    {
        base.Advance();
        if (IsPlaying)
            animationCallBack?.Invoke(FrameIndex + 1, userdata);
    }
}
