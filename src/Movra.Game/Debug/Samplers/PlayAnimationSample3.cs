namespace Movra.Game;

/// <summary>The key A plays a clip in the game's time; at its end the log tells how many frames it took.</summary>
public sealed class PlayAnimationSample3 : AnimationSampler
{
    private int m_curFrameCount;
    private int? animationFrameLength;

    protected override void OnFrame()
    {
        if (Keys.WasPressed(Key.A))
        {
            Rewind();
            (m_curFrameCount, Player.IsManual) = (0, false);
            animationFrameLength = (int)MathF.Round(Clip.FrameRate * Clip.Length / Time.Scale);
        }
        if (animationFrameLength is not { } expected)
            return;
        m_curFrameCount++;
        if (Player.IsPlaying && Player.CurrentName == clip)
            return;
        Log.Info($"{clip}: {m_curFrameCount} frames drawn, {expected} in the clip");
        animationFrameLength = null;
    }
}
