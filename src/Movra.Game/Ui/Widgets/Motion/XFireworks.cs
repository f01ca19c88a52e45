namespace Movra.Game;

/// <summary>Fills its rectangle with fireworks for a few seconds.</summary>
public sealed class XFireworks : XUIBehaviour
{
    private const int Depth = 999;
    private const float SecondsToEnd = 5;

    private readonly List<SpriteAnimation> m_frameAnimations = [];
    private readonly List<float> m_times = [];

    private int m_cur_play_index;
    private float m_cur_play_time;

    /// <summary>The kinds, each by its first sprite, like "firework_gold_1".</summary>
    public List<string> m_spriteAniDataList { get; set; } = [];

    /// <summary>The seconds within which they all start.</summary>
    public float m_time { get; set; } = 2;

    public int m_count { get; set; } = 10;

    public int m_framerate { get; set; } = 24;

    public void Play()
    {
        if (m_time <= 0 || m_count <= 0)
            return;
        if (m_spriteAniDataList.Count == 0)
        {
            GlobalManager.LogError("Sprite Animation Data List == null");
            return;
        }
        while (m_frameAnimations.Count < m_count)
        {
            if (CreateSpAnimation() is not { } made)
                return;
            m_frameAnimations.Add(made);
        }
        // Those of a play before may still wait to be hidden.
        StopAllRoutines();
        HideAllAnimation();
        m_times.Clear();
        var size = Object.GetComponent<Region>()!;
        foreach (var firework in m_frameAnimations)
        {
            m_times.Add(Random.Shared.NextSingle() * m_time);
            firework.Transform.LocalPosition = new Vector3(Random.Shared.Next(size.Width) - size.Width / 2, Random.Shared.Next(size.Height) - size.Height / 2, 0);
        }
        m_times.Sort();
        (m_cur_play_index, m_cur_play_time) = (0, 0);
        StartSmartUpdate();
    }

    public void HideAllAnimation()
    {
        foreach (var firework in m_frameAnimations)
            firework.Object.SetActive(false);
    }

    /// <summary>Lets the last ones burn out.</summary>
    public void Over()
    {
        StopSmartUpdate();
        DelayCall(SecondsToEnd, _ => HideAllAnimation(), "Error From XFireworks.Over, ");
    }

    protected override void SmartUpdate()
    {
        if (m_cur_play_index >= m_frameAnimations.Count)
        {
            Over();
            return;
        }
        if (m_cur_play_time >= m_times[m_cur_play_index])
        {
            var next = m_frameAnimations[m_cur_play_index++];
            next.Object.SetActive(true);
            next.Play();
        }
        m_cur_play_time += m_waitInterval;
    }

    private SpriteAnimation? CreateSpAnimation()
    {
        if (XStyleMgr.instance.AddWidget<Sprite>(Object, "firework") is not { } sprite || sprite.Object.GetComponent<SpriteAnimation>() is not { } animation)
        {
            GlobalManager.LogError("a firework needs a sprite animation");
            return null;
        }
        var kind = m_spriteAniDataList[Random.Shared.Next(m_spriteAniDataList.Count)];
        (sprite.Depth, sprite.Image) = (Depth, kind);
        (animation.Prefix, animation.Loop, animation.FramesPerSecond) = (kind.TrimEnd("0123456789".ToCharArray()), false, m_framerate);
        return animation;
    }
}
