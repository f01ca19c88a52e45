namespace Movra.Game;

/// <summary>The durability bar of a building. While the building burns, the bar falls steadily.</summary>
public sealed class XBurnSliderBar : Component
{
    private ProgressBar? m_barSlider;
    private int m_perBurnHp;
    private double m_curSec;
    private double m_lastFrameTime;
    private int m_hp;
    private int m_totalHp;
    private int lastSec;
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
    public void SetProgress(int hp, int buildHp, string? foreSpriteName = null)
    {
        StopBurn();
        ShowBurnEffect(false);
        if (foreSpriteName != null)
            SetForeSprite(foreSpriteName);
        SetProgressValue(hp, buildHp);
        SetValue(NumberFormat.Fraction(hp, buildHp));
    }

    /// <param name="perSecCallBack">Called each second with the remaining and the full durability.</param>
    public void StartBurn(int perBurnHp, int hp, int buildHp, Action<int, int>? perSecCallBack = null,
        StdCallbackFunc? EndCallBack = null)
    {
        m_perBurnHp = perBurnHp;
        m_hp = Math.Max(0, hp);
        m_totalHp = buildHp;
        (m_perSecCallBack, m_endCallBack) = (perSecCallBack, EndCallBack);
        m_curSec = (double)m_hp / Math.Max(1, perBurnHp);
        m_lastFrameTime = Time.RealNow;
        lastSec = -1;
        SetProgressValue(m_hp, buildHp);
        SetValue(NumberFormat.Fraction(m_hp, buildHp));
        ShowBurnEffect(true);
        startBurn = perBurnHp > 0;
    }

    /// <summary>Stops the loss of durability, but leaves the fire effect and the numbers as they are.</summary>
    public void StopBurn() => startBurn = false;

    public void SetProgressValue(float curHp, int totalHp)
    {
        if (barSlider is { } bar)
            bar.Value = curHp <= 0 ? 0 : totalHp <= 0 ? 1 : curHp / totalHp;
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
        m_curSec = Math.Max(0, m_curSec - (Time.RealNow - m_lastFrameTime));
        m_lastFrameTime = Time.RealNow;
        SetProgressValue((float)(m_curSec * m_perBurnHp), m_totalHp);
        var sec = (int)Math.Ceiling(m_curSec);
        if (sec != lastSec)
        {
            lastSec = sec;
            // Rounding the seconds up can give more than the durability at the start.
            var hp = Math.Min(m_hp, sec * m_perBurnHp);
            SetValue(NumberFormat.Fraction(hp, m_totalHp));
            m_perSecCallBack?.Invoke(hp, m_totalHp);
        }
        if (m_curSec > 0)
            return;
        startBurn = false;
        m_endCallBack?.Invoke();
    }
}
