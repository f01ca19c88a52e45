namespace Movra.Game;

/// <summary>
/// A bar of several layers, one behind the other, each a part of the whole. What is lost stays visible for a while. The
/// direct children of "Bar" are the layers, used in turn: the first one only for the last part. Each has a "ForeBar"
/// over a "BackBar".
/// </summary>
public sealed class XMultiSmoothSlideBar : XSmoothSlideBar
{
    private const int TestLayers = 5;

    private readonly List<Layer> m_barObjList = [];

    private SceneObject? m_barInfo;
    private float m_curRealValue;
    private int m_shownLayer = -1;
    private int m_shownCount = -1;
    private bool m_init;
    private CsCallbackFunc? m_cb;

    /// <summary>Off to let both bars of a layer fall together.</summary>
    public bool doubleDeck { get; set; } = true;

    /// <summary>How many layers make up the whole.</summary>
    public int barCount
    {
        get;
        set
        {
            value = Math.Max(1, value);
            if (field == value)
                return;
            field = value;
            m_shownLayer = -1;
        }
    } = 1;

    protected override float slideSpeed => speed / barCount;

    /// <param name="count">How many layers make up the whole.</param>
    public void SetTargetValue(float f, bool animation, int count)
    {
        barCount = count;
        var wasSliding = m_state == STATE.START_SLIDE;
        base.SetTargetValue(f, animation);
        // Whoever waits for a slide hears of its end, also when a jump cuts it short.
        if (wasSliding)
            m_state = STATE.START_SLIDE;
    }

    /// <summary>As a bar of one layer.</summary>
    public override void SetTargetValue(float f, bool anim) => SetTargetValue(f, anim, 1);

    /// <summary>How full the last layer is of a number of layers, like 0.5 of 2.5; a whole number fills it.</summary>
    public static float GetRealVal(float relativeVal) => relativeVal > 0 && relativeVal % 1 == 0 ? 1 : relativeVal % 1;

    // For trying out the layers of a template.
    public void __Test1() => SetTargetValue(1, true, TestLayers);

    public void __Test2() => SetTargetValue(0, true, TestLayers);

    public void __Test3() => SetTargetValue(0.9f, true, TestLayers);

    public void __Test4() => SetTargetValue(0.98f, true, TestLayers);

    public void __Test5() => SetTargetValue(0.95f, true, TestLayers);

    /// <summary>Shows how many layers are left.</summary>
    public void ShowBarInfo(bool b)
    {
        Init();
        m_barInfo?.SetActive(b);
        ShowCount();
    }

    /// <summary>Hears "progress" with the "value" reached.</summary>
    public void SetListenter(CsCallbackFunc? cb) => m_cb = cb;

    public void SetBarForegroundSprite(string spriteName)
    {
        Init();
        if (m_barObjList.Count > 0)
            m_barObjList[0].Fore?.Object.GetWidget<Sprite>("Foreground").SetSpriteName(spriteName);
    }

    public override float GetSlideValue() => m_curRealValue;

    public override void SetSlideValue(float value)
    {
        m_curRealValue = value;
        Init();
        if (m_barObjList.Count == 0)
            return;
        var (shown, target) = (value * barCount, GetTargetValue() * barCount);
        var part = Math.Clamp((int)MathF.Ceiling(shown) - 1, 0, barCount - 1);
        var layer = m_barObjList[LayerOf(part)];
        if (part != m_shownLayer)
            ShowLayer(part, layer);
        var back = GetRealVal(shown);
        var fore = Math.Clamp(target - part, 0, 1);
        layer.Show(back, doubleDeck && target < shown ? fore : back);
        ShowCount();
    }

    protected override void OnStart() => Init();

    protected override void OnArrived()
    {
        if (m_cb is null)
            return;
        var e = XEvent.Create("progress", "value", GetTargetValue());
        m_cb(e);
        XEvent.FreeEvent(e);
    }

    private void Init()
    {
        if (m_init)
            return;
        m_init = true;
        m_barInfo = FindChild("BarInfo");
        m_barInfo?.SetActive(false);
        foreach (var bar in FindChild("Bar")?.GetSubObjects() ?? [])
        {
            m_barObjList.Add(
                new Layer(bar, bar.FindWidget<ProgressBar>("ForeBar"), bar.FindWidget<ProgressBar>("BackBar")));
            bar.SetActive(false);
        }
    }

    private int LayerOf(int part) =>
        part == 0 || m_barObjList.Count == 1 ? 0 : 1 + (part - 1) % (m_barObjList.Count - 1);

    /// <summary>Shows a layer, with the next one full behind it.</summary>
    private void ShowLayer(int part, Layer layer)
    {
        m_shownLayer = part;
        var next = part > 0 ? m_barObjList[LayerOf(part - 1)] : layer;
        foreach (var known in m_barObjList)
            known.Object.SetActive(known == layer || known == next);
        next.Show(1, 1);
        layer.Object.SiblingIndex = int.MaxValue;
    }

    private void ShowCount()
    {
        var count = (int)MathF.Ceiling(m_curRealValue * barCount);
        if (m_barInfo is not { ActiveSelf: true } info || count == m_shownCount)
            return;
        m_shownCount = count;
        info.GetComponentInChildren<Label>().SetInt(count);
    }

    private sealed record Layer(SceneObject Object, ProgressBar? Fore, ProgressBar? Back)
    {
        public void Show(float back, float fore)
        {
            if (Back != null)
                Back.Value = back;
            if (Fore != null)
                Fore.Value = fore;
        }
    }
}
