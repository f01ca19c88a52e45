namespace Movra.Game;

/// <summary>Shows fireworks at random positions in its area for a few seconds.</summary>
public sealed class XFireworks : XUIBehaviour
{
    private const int Depth = 999;
    private const float SecondsToEnd = 5;

    private readonly List<XFireworksData> m_fireworks = [];
    private List<SpriteAnimation>? m_animations;
    private int m_nextIndex;
    private float m_elapsedSeconds;

    /// <summary>The available kinds of fireworks. Each firework gets one at random and keeps it.</summary>
    public List<AnimationSpriteData>? m_spriteAniDataList { get; set; }

    /// <summary>The number of seconds within which all fireworks start.</summary>
    public float m_time { get; set; } = 2;

    public int m_count { get; set; } = 10;

    public int m_framerate { get; set; } = 24;

    public void Play()
    {
        if (m_spriteAniDataList is not { Count: > 0 } kinds)
        {
            GlobalManager.LogError("Sprite Animation Data List == null");
            return;
        }
        if (m_time <= 0 || m_count <= 0)
            return;
        m_animations ??= CreateSpAnimation(kinds, m_count);
        // Cancels the delayed hiding of the previous fireworks.
        StopAllRoutines();
        HideAllAnimation();
        var area = Object.Need<LayoutBox>().LocalRect;
        m_fireworks.Clear();
        foreach (var firework in m_animations)
        {
            firework.Transform.LocalPosition = new Vector3(
                (int)area.X + GlobalManager.random.Next((int)area.Width),
                (int)area.Y + GlobalManager.random.Next((int)area.Height), 0);
            m_fireworks.Add(new XFireworksData(MathF.Round(GlobalManager.random.NextSingle() * m_time, 1), firework));
        }
        m_fireworks.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        (m_nextIndex, m_elapsedSeconds) = (0, 0);
        StartSmartUpdate();
    }

    public void HideAllAnimation()
    {
        foreach (var firework in m_fireworks)
            firework.SpAni.Object.SetActive(false);
    }

    /// <summary>Stops starting fireworks, and hides them after a few seconds, when the last ones have ended.</summary>
    public void Over()
    {
        StopSmartUpdate();
        DelayCall(SecondsToEnd, _ => HideAllAnimation(), "Error From XFireworks.Over, ");
    }

    /// <summary>
    /// Creates hidden fireworks, each of a random kind. Logs an error and stops if the template lacks an animation.
    /// </summary>
    public List<SpriteAnimation> CreateSpAnimation(IReadOnlyList<AnimationSpriteData> spriteDataList, int count)
    {
        var created = new List<SpriteAnimation>(count);
        while (created.Count < count)
        {
            if (XStyleMgr.instance.AddWidget<Sprite>(Object, "firework") is not { } sprite
                || sprite.Object.GetComponent<SpriteAnimation>() is not { } animation)
            {
                GlobalManager.LogError("a firework needs a sprite animation");
                break;
            }
            sprite.Object.SetActive(false);
            sprite.Depth = Depth;
            (animation.Prefix, animation.StartIndex) = spriteDataList[GlobalManager.random.Next(spriteDataList.Count)];
            (animation.Loop, animation.FramesPerSecond) = (false, m_framerate);
            created.Add(animation);
        }
        return created;
    }

    protected override void SmartUpdate()
    {
        if (m_nextIndex >= m_fireworks.Count)
        {
            Over();
            return;
        }
        if (m_fireworks[m_nextIndex] is var next && m_elapsedSeconds >= next.Time)
        {
            m_nextIndex++;
            next.SpAni.Object.SetActive(true);
            next.SpAni.Play();
        }
        m_elapsedSeconds += m_waitInterval;
    }

    /// <summary>A firework and the number of seconds after which it starts.</summary>
    public readonly record struct XFireworksData(float Time, SpriteAnimation SpAni);
}
