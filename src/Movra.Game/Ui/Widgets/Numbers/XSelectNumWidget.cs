namespace Movra.Game;

/// <summary>
/// A number within limits. "ReduceBtn" and "AddBtn" change it by one step, "MaxBtn" sets it to the upper limit.
/// </summary>
[RequiresChild("Label", typeof(Label))]
public sealed class XSelectNumWidget : XUIBehaviour
{
    private int m_minNum;
    private int m_maxNum;
    private int m_step = 1;
    private int m_num;
    private UIEventCallback? m_cb;

    /// <param name="cb">Called with the number as "num", at once and after each click.</param>
    public void SetSelectNumWidget(int min, int max, UIEventCallback? cb) => SetSelectNumWidget(min, max, min, 1, cb);

    public void SetSelectNumWidget(int min, int max, int defaultNum, int step, UIEventCallback? cb)
    {
        m_minNum = min;
        m_maxNum = max;
        m_num = defaultNum;
        m_step = step;
        m_cb = cb;
        UpdateUI();
    }

    public int GetNum() => m_num;

    public void UpdateUI()
    {
        if (FindWidget<Label>("Label") is { } label)
            label.Text = $"{m_num:N0}/[ffff00]{m_maxNum:N0}";
        m_cb?.Invoke(JsonTree.Create("num", m_num));
    }

    protected override void OnStart()
    {
        xButton("MaxBtn").SetListener(() => Change(m_maxNum));
        xButton("ReduceBtn").SetListener(() => Change(Math.Max(m_minNum, m_num - m_step)));
        xButton("AddBtn").SetListener(() => Change(Math.Min(m_maxNum, m_num + m_step)));
    }

    private void Change(int num)
    {
        m_num = num;
        UpdateUI();
    }
}
