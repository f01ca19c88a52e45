namespace Movra.Game;

/// <summary>
/// Advances a clip by three frames when the key A is pressed, and logs how far the attachment points of the two figures
/// are apart. The clip "Death" runs backwards.
/// </summary>
public sealed class PlayAnimationSample2 : AnimationSampler
{
    private const int Stride = 3;

    private int m_curFrameIndex;
    private int m_curFrameCount;

    private bool m_isRewind => clip == "Death";

    protected override void OnStarted()
    {
        base.OnStarted();
        SetClipTime(m_isRewind ? Clip.Length : 0);
    }

    protected override void OnFrame()
    {
        if (!Keys.WasPressed(Key.A))
            return;
        var framesToAdvance = Stride;
        var clipFrames = (int)MathF.Round(Clip.FrameRate * Clip.Length);
        if (m_curFrameIndex >= clipFrames && Clip.IsLoop)
        {
            m_curFrameIndex %= clipFrames;
            SetClipTime(m_isRewind ? Clip.Length : 0);
            framesToAdvance = m_curFrameIndex + 1;
        }
        else if (m_curFrameIndex >= clipFrames)
        {
            framesToAdvance = clipFrames + 2 - m_curFrameCount;
        }
        if (framesToAdvance >= 1)
            ClipPlayer.Step(m_isRewind
                ? -Math.Min(ClipPlayer.Time, framesToAdvance * SecondsPerStep) : framesToAdvance * SecondsPerStep);
        m_curFrameIndex += Stride;
        m_curFrameCount += Stride;
        var (ownPoint, otherPoint) = (AttachPointOf(Object), AttachPointOf(go!));
        Log.Info($"{AttachPoint}:{Format(ownPoint)} name:{Format(otherPoint)} "
            + $"diff:{Format(ownPoint - otherPoint)} {m_curFrameIndex}");
    }
}
