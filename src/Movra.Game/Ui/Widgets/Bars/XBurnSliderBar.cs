namespace Movra.Game;

/// <summary>The durability bar of a building. While the building burns, the bar falls steadily.</summary>
public sealed class XBurnSliderBar : Component
{
    private ProgressBar? m_barSlider;
    private int m_hpLossPerSecond;
    private double m_secondsLeft;
    private double m_lastFrameTime;
    private int m_hp;
    private int m_totalHp;
    private int m_shownSecond;
    private bool startBurn;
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
        StdCallbackFunc? EndCallBack = null)
    {
        m_hpLossPerSecond = hpLossPerSecond;
        m_hp = Math.Max(0, hp);
        m_totalHp = maxHp;
        (m_perSecCallBack, m_endCallBack) = (perSecCallBack, EndCallBack);
        m_secondsLeft = (double)m_hp / Math.Max(1, hpLossPerSecond);
        m_lastFrameTime = Time.RealNow;
        m_shownSecond = -1;
        SetProgressValue(m_hp, maxHp);
        SetValue(NumberFormat.Fraction(m_hp, maxHp));
        ShowBurnEffect(true);
        startBurn = hpLossPerSecond > 0;
    }

    /// <summary>Stops the loss of durability, but leaves the fire effect and the numbers as they are.</summary>
    public void StopBurn() => startBurn = false;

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

    public void SetValue(string str)
    {
        if (value != null)
            value.Text = str;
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
        if (!startBurn)
            return;
        m_secondsLeft = Math.Max(0, m_secondsLeft - (Time.RealNow - m_lastFrameTime));
        m_lastFrameTime = Time.RealNow;
        SetProgressValue((float)(m_secondsLeft * m_hpLossPerSecond), m_totalHp);
        var sec = (int)Math.Ceiling(m_secondsLeft);
        if (sec != m_shownSecond)
        {
            m_shownSecond = sec;
            // Limited to the durability at the start, because the seconds are rounded up.
            var hp = Math.Min(m_hp, sec * m_hpLossPerSecond);
            SetValue(NumberFormat.Fraction(hp, m_totalHp));
            m_perSecCallBack?.Invoke(hp, m_totalHp);
        }
        if (m_secondsLeft > 0)
            return;
        startBurn = false;
        m_endCallBack?.Invoke();
    }
}
