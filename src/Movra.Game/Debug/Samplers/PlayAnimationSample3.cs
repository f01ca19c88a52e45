namespace Movra.Game;

/// <summary>
/// Plays a clip in game time when the key A is pressed, and logs how many frames were drawn until its end.
/// </summary>
public sealed class PlayAnimationSample3 : AnimationSampler
{
    private int m_curFrameCount;
    private int? animationFrameLength;

    protected override void OnFrame()
    {
        if (Keys.WasPressed(Key.A))
        {
            SetClipTime();
            (m_curFrameCount, ClipPlayer.IsManual) = (0, false);
            animationFrameLength = (int)MathF.Round(Clip.FrameRate * Clip.Length / Time.Scale);
        }
        if (animationFrameLength is not { } expected)
            return;
        m_curFrameCount++;
        if (ClipPlayer.IsPlaying && ClipPlayer.CurrentClipName == clip)
            return;
        Log.Info($"{clip}: {m_curFrameCount} frames drawn, {expected} in the clip");
        animationFrameLength = null;
    }
}
