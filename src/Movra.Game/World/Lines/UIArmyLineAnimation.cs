namespace Movra.Game;

/// <summary>
/// Animates an army with a strip of sprites, which are named "March1_00", "March1_01" and so on. A cycle takes one
/// second, so the frame rate is also the number of frames in a cycle.
/// </summary>
public sealed class UIArmyLineAnimation : Component
{
    private static readonly Dictionary<string, string[]> s_spriteNames = [];

    private (string[] Names, int Rate, int Start) m_strip, m_attackStrip;
    private long? m_attackTime;
    private double m_startedAt;
    private Action? m_onAttack;

    public enum State
    {
        stop,
        normal,
        special,
    }

    public State mState { get; private set; }

    public void PlayNormal(string normalAtlas, int normalFramerate, int normalStartIndex)
    {
        m_attackTime = null;
        Play(State.normal, (GetSpriteNames(normalAtlas), normalFramerate, normalStartIndex));
    }

    /// <summary>
    /// Plays the walking animation and then, from <paramref name="changeSec"/> seconds before the march's end, the
    /// attack.
    /// </summary>
    /// <param name="cb">Called when the attack begins, or at once if it has already begun.</param>
    public void PlaySpecial(
        long endSec, int changeSec, string normalAtlas, string specialAtlas, int normalFramerate, int specialFramerate,
        int normalStartIndex, int specialStartIndex, Action? cb)
    {
        PlayNormal(normalAtlas, normalFramerate, normalStartIndex);
        m_attackTime = endSec - changeSec;
        m_onAttack = cb;
        m_attackStrip = (GetSpriteNames(specialAtlas), specialFramerate, specialStartIndex);
        OnFrame();
    }

    public void Stop() => mState = State.stop;

    protected override void OnFrame()
    {
        if (mState == State.stop)
            return;
        if (TimeMgr.instance.GetTimeStamp() >= m_attackTime)
        {
            m_attackTime = null;
            Play(State.special, m_attackStrip);
            m_onAttack?.Invoke();
        }
        ShowFrame();
    }

    private static string[] GetSpriteNames(string strip)
    {
        if (!s_spriteNames.TryGetValue(strip, out var names) || names.Length == 0)
            s_spriteNames[strip] = names = FindNames(strip);
        return names;
    }

    private static string[] FindNames(string strip) =>
        [.. Enumerable.Range(0, 50).Select(n => $"{strip}_{n:00}").Where(name => AssetStore.Current.HasSprite(name))];

    private void Play(State state, (string[] Names, int Rate, int Start) strip)
    {
        (mState, m_strip, m_startedAt) = (state, strip, Time.RealNow);
        ShowFrame();
    }

    private void ShowFrame()
    {
        var frame = m_strip.Start + (int)((Time.RealNow - m_startedAt) * m_strip.Rate) % m_strip.Rate;
        Object.Need<Sprite>().Image = frame < m_strip.Names.Length ? m_strip.Names[frame] : "";
    }
}
