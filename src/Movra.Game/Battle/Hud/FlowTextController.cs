namespace Movra.Game;

/// <summary>
/// The texts that rise from a unit. They don't follow the unit. New texts push older ones up and avoid covering the
/// texts of other units.
/// </summary>
public sealed class FlowTextController : Component
{
    private const int MinFontSize = 12;

    // These curves depend on the age of a text in seconds.
    public Curve offsetYCurve = new(new CurveKey(0, 0), new CurveKey(3, 40));
    public Curve offsetXCurve = new(new CurveKey(0, 0), new CurveKey(3, 40));
    public Curve alphaCurve = new(new CurveKey(1, 1), new CurveKey(3, 0));
    public Curve scaleCurve = new(new CurveKey(0, 0), new CurveKey(0.25f, 1));

    private readonly List<FlowObject> m_flowList = [];

    /// <param name="color">The name of a colour, or empty to use the template's colour.</param>
    public void AddText(string text, string template, string color, int font_size, float delay)
    {
        if (!IsRunning || XStyleMgr.instance.AddWidget(GlobalManager.hudRoot, template) is not { } widget)
            return;
        if (HudMgr.instance.yVpPercent is var scale and not 1)
            font_size = Math.Max(MinFontSize, (int)MathF.Round(scale * font_size));
        var flow = widget.CheckAddComponent<FlowObject>();
        flow.Init(this, text, color, font_size, Time.Now + delay);
        m_flowList.Add(flow);
        HudMgr.instance.flowTexts.Add(flow);
    }

    protected override void OnFrame()
    {
        var lifetime = Math.Max(Math.Max(offsetXCurve.EndTime, offsetYCurve.EndTime),
            Math.Max(alphaCurve.EndTime, scaleCurve.EndTime));
        var floor = float.MinValue;
        for (var i = m_flowList.Count - 1; i >= 0; i--)
        {
            var age = (float)(Time.Now - m_flowList[i].born_time);
            if (age > lifetime)
                Free(i);
            else if (age >= 0)
                floor = m_flowList[i].UpdateDisplay(
                    Transform.Position, new Vector3(offsetXCurve.Evaluate(age), offsetYCurve.Evaluate(age), 0),
                    scaleCurve.Evaluate(age), alphaCurve.Evaluate(age), floor);
        }
    }

    protected override void OnDisabled()
    {
        while (m_flowList.Count > 0 && !GlobalManager.isQuitting)
            Free(m_flowList.Count - 1);
    }

    private void Free(int index)
    {
        if (m_flowList[index] != null)
            XStyleMgr.instance.DestroyWidget(m_flowList[index].Object);
        HudMgr.instance.flowTexts.Remove(m_flowList[index]);
        m_flowList.RemoveAt(index);
    }
}
