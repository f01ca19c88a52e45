namespace Movra.Game;

/// <summary>
/// A bar of several layers, such as the health bar of a boss. Each layer stands for an equal part of the value. When
/// the value falls, the front bar jumps to it and the back bar follows slowly. The children of "Bar" are reused in turn
/// as layers, but the first child is only used for the last remaining layer. Each child has a "ForeBar" in front of a
/// "BackBar".
/// </summary>
public sealed class XMultiSmoothSlideBar : XSmoothSlideBar
{
    private const int TestLayerCount = 5;

    private readonly List<Layer> m_layers = [];

    private SceneObject? m_barInfo;
    private float m_shownValue;
    private int m_shownLayer = -1;
    private int m_shownCount = -1;
    private bool m_isInitialized;
    private CsCallbackFunc? m_progressCallback;

    /// <summary>
    /// Whether the front bar of a layer jumps to a lower value while the back bar follows. Otherwise both fall slowly
    /// together.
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
    public void SetTargetValue(float value, bool animation, int count)
    {
        barCount = count;
        var wasSliding = m_state == STATE.START_SLIDE;
        base.SetTargetValue(value, animation);
        // A jump would end a running slide without calling the listener. With the state restored, the next frame calls
        // it.
        if (wasSliding)
            m_state = STATE.START_SLIDE;
    }

    /// <summary>Sets the target value and reduces the bar to a single layer.</summary>
    public override void SetTargetValue(float value, bool anim) => SetTargetValue(value, anim, 1);

    /// <summary>
    /// Returns how full the current layer is, for a value counted in layers: 0.5 for 2.5, and 1 for 2.
    /// </summary>
    public static float GetRealVal(float relativeVal) => relativeVal > 0 && relativeVal % 1 == 0 ? 1 : relativeVal % 1;

    // Methods that slide to fixed values, for testing a template.
    public void __Test1() => SetTargetValue(1, true, TestLayerCount);

    public void __Test2() => SetTargetValue(0, true, TestLayerCount);

    public void __Test3() => SetTargetValue(0.9f, true, TestLayerCount);

    public void __Test4() => SetTargetValue(0.98f, true, TestLayerCount);

    public void __Test5() => SetTargetValue(0.95f, true, TestLayerCount);

    /// <summary>Shows or hides the number of remaining layers.</summary>
    public void ShowBarInfo(bool show)
    {
        Init();
        m_barInfo?.SetActive(show);
        ShowCount();
    }

    /// <summary>
    /// Sets the callback for the end of each slide. It receives an event "progress" with the "value" that was reached.
    /// </summary>
    public void SetListenter(CsCallbackFunc? cb) => m_progressCallback = cb;

    /// <summary>Sets the foreground sprite of the last remaining layer.</summary>
    public void SetBarForegroundSprite(string spriteName)
    {
        Init();
        if (m_layers.Count > 0)
            m_layers[0].Fore?.Object.GetWidget<Sprite>("Foreground").SetSpriteName(spriteName);
    }

    public override float GetSlideValue() => m_shownValue;

    public override void SetSlideValue(float value)
    {
        m_shownValue = value;
        Init();
        if (m_layers.Count == 0)
            return;
        var (shownLayers, targetLayers) = (value * barCount, GetTargetValue() * barCount);
        var layerNumber = Math.Clamp((int)MathF.Ceiling(shownLayers) - 1, 0, barCount - 1);
        var layer = m_layers[GetLayerIndex(layerNumber)];
        if (layerNumber != m_shownLayer)
            ShowLayer(layerNumber, layer);
        var backValue = GetRealVal(shownLayers);
        var foreValue = Math.Clamp(targetLayers - layerNumber, 0, 1);
        layer.Show(backValue, doubleDeck && targetLayers < shownLayers ? foreValue : backValue);
        ShowCount();
    }

    protected override void OnStart() => Init();

    protected override void OnTargetReached()
    {
        if (m_progressCallback is null)
            return;
        var e = XEvent.Create("progress", "value", GetTargetValue());
        m_progressCallback(e);
        XEvent.FreeEvent(e);
    }

    private void Init()
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        m_barInfo = FindChild("BarInfo");
        m_barInfo?.SetActive(false);
        foreach (var bar in FindChild("Bar")?.GetSubObjects() ?? [])
        {
            m_layers.Add(
                new Layer(bar, bar.FindWidget<ProgressBar>("ForeBar"), bar.FindWidget<ProgressBar>("BackBar")));
            bar.SetActive(false);
        }
    }

    private int GetLayerIndex(int layerNumber) =>
        layerNumber == 0 || m_layers.Count == 1 ? 0 : 1 + (layerNumber - 1) % (m_layers.Count - 1);

    /// <summary>Shows a layer in front and the next layer, which is still full, behind it.</summary>
    private void ShowLayer(int layerNumber, Layer layer)
    {
        m_shownLayer = layerNumber;
        var next = layerNumber > 0 ? m_layers[GetLayerIndex(layerNumber - 1)] : layer;
        foreach (var other in m_layers)
            other.Object.SetActive(other == layer || other == next);
        next.Show(1, 1);
        layer.Object.SiblingIndex = int.MaxValue;
    }

    private void ShowCount()
    {
        var count = (int)MathF.Ceiling(m_shownValue * barCount);
        if (m_barInfo is not { ActiveSelf: true } info || count == m_shownCount)
            return;
        m_shownCount = count;
        info.GetComponentInChildren<Label>().SetInt(count);
    }

    private sealed record Layer(SceneObject Object, ProgressBar? Fore, ProgressBar? Back)
    {
        public void Show(float backValue, float foreValue)
        {
            if (Back != null)
                Back.Value = backValue;
            if (Fore != null)
                Fore.Value = foreValue;
        }
    }
}
