namespace Movra.Game;

/// <summary>
/// A bar of several layers, like the health of a boss: each layer is an equal part of the whole. When the value falls,
/// the front bar jumps to it and the back bar follows slowly. The children of "Bar" take turns as layers; the first one
/// is only used for the last part. Each has a "ForeBar" in front of a "BackBar".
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

    /// <summary>
    /// Whether the front bar of a layer jumps ahead of the back bar. Otherwise both fall slowly together.
    /// </summary>
    public bool doubleDeck { get; set; } = true;

    /// <summary>The number of layers.</summary>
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

    /// <param name="count">The number of layers.</param>
    public void SetTargetValue(float f, bool animation, int count)
    {
        barCount = count;
        var wasSliding = m_state == STATE.START_SLIDE;
        base.SetTargetValue(f, animation);
        // A jump that interrupts a slide stays in this state, so that the end of the slide is still reported.
        if (wasSliding)
            m_state = STATE.START_SLIDE;
    }

    /// <summary>Sets the value of a bar with a single layer.</summary>
    public override void SetTargetValue(float f, bool anim) => SetTargetValue(f, anim, 1);

    /// <summary>Returns how full the last layer is, for a value counted in layers: 0.5 for 2.5, and 1 for 2.</summary>
    public static float GetRealVal(float relativeVal) => relativeVal > 0 && relativeVal % 1 == 0 ? 1 : relativeVal % 1;

    // Try out the layers of a template.
    public void __Test1() => SetTargetValue(1, true, TestLayers);

    public void __Test2() => SetTargetValue(0, true, TestLayers);

    public void __Test3() => SetTargetValue(0.9f, true, TestLayers);

    public void __Test4() => SetTargetValue(0.98f, true, TestLayers);

    public void __Test5() => SetTargetValue(0.95f, true, TestLayers);

    /// <summary>Shows or hides the number of remaining layers.</summary>
    public void ShowBarInfo(bool b)
    {
        Init();
        m_barInfo?.SetActive(b);
        ShowCount();
    }

    /// <summary>
    /// Sets the callback that receives the event "progress" with the "value" reached at the end of each slide.
    /// </summary>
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
        var layer = m_barObjList[GetLayerIndex(part)];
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

    private int GetLayerIndex(int part) =>
        part == 0 || m_barObjList.Count == 1 ? 0 : 1 + (part - 1) % (m_barObjList.Count - 1);

    /// <summary>Shows a layer, with the next one full behind it.</summary>
    private void ShowLayer(int part, Layer layer)
    {
        m_shownLayer = part;
        var next = part > 0 ? m_barObjList[GetLayerIndex(part - 1)] : layer;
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
