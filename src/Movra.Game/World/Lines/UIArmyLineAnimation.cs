namespace Movra.Game;

/// <summary>
/// Animates an army with a strip of sprites, which are named "March1_00", "March1_01" and so on. A cycle takes one
/// second, so a strip's frame rate is also the length of its cycle.
/// </summary>
public sealed class UIArmyLineAnimation : Component
{
    private static readonly Dictionary<string, string[]> m_cacheName = [];

    private (string[] Names, int Rate, int Start) m_strip, m_special;
    private long? m_changeStateTime;
    private double m_startedAt;
    private Action? atkCb;

    public enum State
    {
        stop,
        normal,
        special,
    }

    public State mState { get; private set; }

    public void PlayNormal(string normalAtlas, int normalFramerate, int normalStartIndex)
    {
        m_changeStateTime = null;
        Play(State.normal, (RebuildSpriteList(normalAtlas), normalFramerate, normalStartIndex));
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
        m_changeStateTime = endSec - changeSec;
        atkCb = cb;
        m_special = (RebuildSpriteList(specialAtlas), specialFramerate, specialStartIndex);
        OnFrame();
    }

    public void Stop() => mState = State.stop;

    protected override void OnFrame()
    {
        if (mState == State.stop)
            return;
        if (TimeMgr.instance.GetTimeStamp() >= m_changeStateTime)
        {
            m_changeStateTime = null;
            Play(State.special, m_special);
            atkCb?.Invoke();
        }
        ShowFrame();
    }

    private static string[] RebuildSpriteList(string strip)
    {
        if (!m_cacheName.TryGetValue(strip, out var names) || names.Length == 0)
            m_cacheName[strip] = names = FindNames(strip);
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
