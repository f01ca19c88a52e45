namespace Movra.Engine.Tweens;

/// <summary>
/// Changes the width and height of the object's widget. A final width or height of 0 leaves that side unchanged.
/// </summary>
public sealed class SizeTween : TweenComponent
{
    public int FromWidth { get; set; }

    public int ToWidth { get; set; }

    public int FromHeight { get; set; }

    public int ToHeight { get; set; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (Object.GetComponent<IHasSize>() is not { } sized)
            return;
        if (ToWidth > 0)
            sized.Width = (int)MathF.Round(float.Lerp(FromWidth, ToWidth, factor));
        if (ToHeight > 0)
            sized.Height = (int)MathF.Round(float.Lerp(FromHeight, ToHeight, factor));
    }
}
