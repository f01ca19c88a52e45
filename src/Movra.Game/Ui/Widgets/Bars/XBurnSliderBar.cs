namespace Movra.Game;

/// <summary>The durability bar of a building. While the building burns, the bar falls steadily.</summary>
public sealed class XBurnSliderBar : Component
{
    private ProgressBar? m_barSlider;
    private int m_hpLossPerSecond;
    private double m_secondsLeft;
    private double m_lastFrameTime;
    private int m_initialHp;
    private int m_maxHp;
    private int m_shownSeconds;
    private bool m_isBurning;
    private Action<int, int>? m_perSecCallBack;
    private StdCallbackFunc? m_endCallBack;

    /// <summary>The bar's foreground. If not set, the child "fore" is used.</summary>
    public Sprite? foreSprite { get; set; }

    /// <summary>The label with the numbers. If not set, the child "value" is used.</summary>
    public Label? value { get; set; }

    /// <summary>The fire effect, shown while the building burns. If not set, the child "burnFx" is used.</summary>
    public SceneObject? burnFx { get; set; }

    public ProgressBar? barSlider =>
        m_barSlider != null ? m_barSlider : m_barSlider = Object.GetComponent<ProgressBar>();

    /// <summary>Shows the durability of a building that isn't burning.</summary>
    public void SetProgress(int hp, int maxHp, string? foreSpriteName = null)
    {
        StopBurn();
        ShowBurnEffect(false);
        if (foreSpriteName != null)
            SetForeSprite(foreSpriteName);
        SetProgressValue(hp, maxHp);
        SetValue(NumberFormat.Fraction(hp, maxHp));
    }

    /// <param name="perSecCallBack">Called each second with the remaining and the full durability.</param>
    public void StartBurn(int hpLossPerSecond, int hp, int maxHp, Action<int, int>? perSecCallBack = null,
        StdCallbackFunc? endCallBack = null)
    {
        m_hpLossPerSecond = hpLossPerSecond;
        m_initialHp = Math.Max(0, hp);
        m_maxHp = maxHp;
        (m_perSecCallBack, m_endCallBack) = (perSecCallBack, endCallBack);
        m_secondsLeft = (double)m_initialHp / Math.Max(1, hpLossPerSecond);
        m_lastFrameTime = Time.RealNow;
        m_shownSeconds = -1;
        SetProgressValue(m_initialHp, maxHp);
        SetValue(NumberFormat.Fraction(m_initialHp, maxHp));
        ShowBurnEffect(true);
        m_isBurning = hpLossPerSecond > 0;
    }

    /// <summary>Stops the loss of durability, but leaves the fire effect and the numbers as they are.</summary>
    public void StopBurn() => m_isBurning = false;

    public void SetProgressValue(float curHp, int maxHp)
    {
        if (barSlider is { } bar)
            bar.Value = curHp <= 0 ? 0 : maxHp <= 0 ? 1 : curHp / maxHp;
    }

    public void SetForeSprite(string spriteName)
    {
        if (spriteName.Length > 0)
            foreSprite.SetSpriteName(spriteName);
    }

    public void SetValue(string text)
    {
        if (value != null)
            value.Text = text;
    }

    public void ShowBurnEffect(bool show)
    {
        if (burnFx != null)
            burnFx.SetActive(show);
    }

    protected override void OnCreated()
    {
        foreSprite ??= Object.FindWidget<Sprite>("fore");
        value ??= Object.FindWidget<Label>("value");
        burnFx ??= Object.FindSubObjectRecursive("burnFx");
    }

    protected override void OnFrame()
    {
        if (!m_isBurning)
            return;
        m_secondsLeft = Math.Max(0, m_secondsLeft - (Time.RealNow - m_lastFrameTime));
        m_lastFrameTime = Time.RealNow;
        SetProgressValue((float)(m_secondsLeft * m_hpLossPerSecond), m_maxHp);
        var wholeSeconds = (int)Math.Ceiling(m_secondsLeft);
        if (wholeSeconds != m_shownSeconds)
        {
            m_shownSeconds = wholeSeconds;
            // Limits the result to the initial durability, which the rounded-up seconds could exceed.
            var hp = Math.Min(m_initialHp, wholeSeconds * m_hpLossPerSecond);
            SetValue(NumberFormat.Fraction(hp, m_maxHp));
            m_perSecCallBack?.Invoke(hp, m_maxHp);
        }
        if (m_secondsLeft > 0)
            return;
        m_isBurning = false;
        m_endCallBack?.Invoke();
    }
}
