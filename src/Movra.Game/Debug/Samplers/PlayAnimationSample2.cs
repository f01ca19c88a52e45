namespace Movra.Game;

/// <summary>
/// The key A steps a clip by three frames and logs how far the head is from the other figure's. "Death" runs backwards.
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
        Rewind(m_isRewind ? Clip.Length : 0);
    }

    protected override void OnFrame()
    {
        if (!Keys.WasPressed(Key.A))
            return;
        var frames = Stride;
        var length = (int)MathF.Round(Clip.FrameRate * Clip.Length);
        if (m_curFrameIndex >= length && Clip.IsLoop)
        {
            m_curFrameIndex %= length;
            Rewind(m_isRewind ? Clip.Length : 0);
            frames = m_curFrameIndex + 1;
        }
        else if (m_curFrameIndex >= length)
        {
            frames = length + 2 - m_curFrameCount;
        }
        if (frames >= 1)
            Player.Step(m_isRewind ? -Math.Min(Player.Time, frames * Step) : frames * Step);
        m_curFrameIndex += Stride;
        m_curFrameCount += Stride;
        var (own, other) = (PointOf(Object), PointOf(go!));
        Log.Info($"{Point}:{Format(own)} name:{Format(other)} diff:{Format(own - other)} {m_curFrameIndex}");
    }
}
