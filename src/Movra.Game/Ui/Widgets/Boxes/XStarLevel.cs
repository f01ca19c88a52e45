namespace Movra.Game;

/// <summary>
/// A row of stars that shows a level by the number of full stars. Changes become visible in the next frame.
/// </summary>
public sealed class XStarLevel : XUIBehaviour
{
    private const float SecondsPerStar = 0.4f;
    private const float PopSeconds = 0.2f;
    private const float PopScale = 4;

    private string m_starSpriteName = "";
    private string m_animType = "";
    private bool m_needsUpdate;

    public int m_maxStarCount { get; set; } = 10;

    public int m_curStarLevel { get; set; } = 3;

    /// <summary>The star that is copied for each position in the row. It isn't part of the row itself.</summary>
    public XStar? m_starTemplate { get; set; }

    public float m_scale { get; set; } = 1;

    /// <summary>Whether stars above the level are shown as empty slots.</summary>
    public bool m_showSlot { get; set; } = true;

    /// <summary>Whether the row fills from its last star to its first.</summary>
    public bool m_reverseOrder { get; set; }

    [NotInTemplate]
    public bool showSlot
    {
        get => m_showSlot;
        set
        {
            m_showSlot = value;
            m_needsUpdate = true;
        }
    }

    public void SetMaxStarLevel(int count)
    {
        m_maxStarCount = count;
        m_needsUpdate = true;
    }

    public void SetStarLevel(int level)
    {
        m_curStarLevel = Math.Min(level, m_maxStarCount);
        m_needsUpdate = true;
    }

    /// <summary>Sets the number of full stars, and lengthens the row if they don't fit.</summary>
    /// <param name="animType">"1" makes the stars pop up one after another; empty shows them without
    /// animation.</param>
    public void SetStarLevel(int level, string animType)
    {
        m_curStarLevel = level;
        m_maxStarCount = Math.Max(level, m_maxStarCount);
        m_needsUpdate = true;
        if (!string.IsNullOrEmpty(animType))
            __StartAnimation(animType);
    }

    /// <summary>
    /// Sets the sprite that full stars get at the next update. With an empty name, they keep their sprite.
    /// </summary>
    public void SetStarSpriteName(string spriteName) => m_starSpriteName = spriteName;

    public void ReGenerate() => UpdateUI();

    public void UpdateUI()
    {
        m_needsUpdate = false;
        Object.GetComponent<TimeSequence>()?.Clear();
        var list = Object.CheckAddComponent<XList>();
        if (m_starTemplate != null)
            list.element = m_starTemplate.Object;
        m_curStarLevel = Math.Min(m_maxStarCount, m_curStarLevel);
        list.Resize(m_maxStarCount);
        for (var i = 0; i < list.count; i++)
        {
            if (GetStar(list, i).GetComponent<XStar>() is not { } star)
                continue;
            // Shows stars that an interrupted animation has left hidden.
            star.Object.SetActive(true);
            if (m_starSpriteName.Length > 0)
                star.SetStarSpriteName(m_starSpriteName);
            star.Object.SetScale(m_scale);
            star.ShowStar(i < m_curStarLevel);
            star.ShowStarSlot(i >= m_curStarLevel && m_showSlot);
        }
        list.Layout(true);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_needsUpdate)
            UpdateUI();
    }

    private SceneObject GetStar(XList list, int index) => list[m_reverseOrder ? list.count - 1 - index : index].Object;

    private void __StartAnimation(string type)
    {
        UpdateUI();
        m_animType = type;
        var list = Object.Need<XList>();
        var sequence = Object.CheckAddComponent<TimeSequence>();
        for (var i = 0; i < m_curStarLevel; i++)
        {
            var star = GetStar(list, i);
            star.SetActive(false);
            sequence.AddDelayedAction(i * SecondsPerStar, star, PopUpStar);
        }
        sequence.Begin();
    }

    private void PopUpStar(object? userdata, int index)
    {
        if (userdata is not SceneObject { IsBeingDestroyed: false } star)
            return;
        star.SetActive(true);
        var tweens = star.CheckAddComponent<UITweenSequence>();
        tweens.Clear();
        if (m_animType == "1")
        {
            tweens.AddTweener(
                JsonTree.Create("type", "scale", "duration", 0, "scale", new Vector3(m_scale * PopScale)));
            tweens.AddTweener(JsonTree.Create("type", "scale", "duration", PopSeconds, "scale", new Vector3(m_scale)));
        }
        tweens.Begin();
    }
}
