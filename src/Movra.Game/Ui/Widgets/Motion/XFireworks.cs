namespace Movra.Game;

/// <summary>Fills its rectangle with fireworks for a few seconds.</summary>
public sealed class XFireworks : XUIBehaviour
{
    private const int Depth = 999;
    private const float SecondsToEnd = 5;

    private readonly List<XFireworksData> m_xfDataList = [];
    private List<SpriteAnimation>? m_frameAnimations;
    private int m_cur_play_index;
    private float m_cur_play_time;

    /// <summary>The kinds; each firework is one of them for good.</summary>
    public List<AnimationSpriteData>? m_spriteAniDataList { get; set; }

    /// <summary>The seconds within which they all start.</summary>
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
        m_frameAnimations ??= CreateSpAnimation(kinds, m_count);
        // Those of a play before may still wait to be hidden.
        StopAllRoutines();
        HideAllAnimation();
        var area = Object.Need<LayoutBox>().LocalRect;
        m_xfDataList.Clear();
        foreach (var firework in m_frameAnimations)
        {
            firework.Transform.LocalPosition = new Vector3(
                (int)area.X + GlobalManager.random.Next((int)area.Width),
                (int)area.Y + GlobalManager.random.Next((int)area.Height), 0);
            m_xfDataList.Add(new XFireworksData(MathF.Round(GlobalManager.random.NextSingle() * m_time, 1), firework));
        }
        m_xfDataList.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        (m_cur_play_index, m_cur_play_time) = (0, 0);
        StartSmartUpdate();
    }

    public void HideAllAnimation()
    {
        foreach (var firework in m_xfDataList)
            firework.SpAni.Object.SetActive(false);
    }

    /// <summary>Lets the last ones burn out.</summary>
    public void Over()
    {
        StopSmartUpdate();
        DelayCall(SecondsToEnd, _ => HideAllAnimation(), "Error From XFireworks.Over, ");
    }

    /// <summary>Makes hidden fireworks, each of a kind drawn at random; none when their template is broken.</summary>
    public List<SpriteAnimation> CreateSpAnimation(IReadOnlyList<AnimationSpriteData> spriteDataList, int count)
    {
        var made = new List<SpriteAnimation>(count);
        while (made.Count < count)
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
            made.Add(animation);
        }
        return made;
    }

    protected override void SmartUpdate()
    {
        if (m_cur_play_index >= m_xfDataList.Count)
        {
            Over();
            return;
        }
        if (m_xfDataList[m_cur_play_index] is var next && m_cur_play_time >= next.Time)
        {
            m_cur_play_index++;
            next.SpAni.Object.SetActive(true);
            next.SpAni.Play();
        }
        m_cur_play_time += m_waitInterval;
    }

    /// <summary>A firework and the second at which it starts.</summary>
    public readonly record struct XFireworksData(float Time, SpriteAnimation SpAni);
}
