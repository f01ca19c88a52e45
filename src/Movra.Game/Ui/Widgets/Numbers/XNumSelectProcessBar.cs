namespace Movra.Game;

/// <summary>Chooses how many: by a slider, or one by one with "Reduce" and "Add". It can tell what that many cost.</summary>
public partial class XNumSelectProcessBar : XUIBehaviour
{
    private StdCallbackFunc? m_onValueChange;
    private NumDisplayFormat m_displayFormat;
    private Slider? m_slider;
    private Label? m_numLabel;
    private Button? m_reduce;
    private Button? m_add;

    public enum NumDisplayFormat
    {
        Num = 0,
        Num_MaxNum = 1,
    }

    [NotInTemplate]
    public int curNum { get; private set; }

    [NotInTemplate]
    public int maxNum { get; private set; }

    /// <summary>Sets the selector up and chooses all.</summary>
    /// <param name="consumeCfg">What one costs, by the code of the resource.</param>
    /// <param name="SelfRes">What the player has.</param>
    /// <param name="TrainTime">The seconds that one takes.</param>
    public void SetNum(int maxNum, NumDisplayFormat displayFormat, StdCallbackFunc? onValueChange = null, JsonTree? consumeCfg = null, JsonTree? SelfRes = null, int TrainTime = 0)
    {
        if (resUpdate)
            SetCosts(consumeCfg, SelfRes, TrainTime);
        (this.maxNum, m_displayFormat, m_onValueChange) = (maxNum, displayFormat, onValueChange);
        m_slider = Object.GetComponentInChildren<Slider>();
        m_numLabel = xLabel("num");
        (m_reduce, m_add) = (xButton("Reduce"), xButton("Add"));
        m_reduce.SetListener(() => Step(Reduce));
        m_add.SetListener(() => Step(Add));
        if (m_slider != null)
        {
            m_slider.Handlers.Remove(OnDrag);
            m_slider.Handlers.Add(OnDrag);
            m_slider.Released = FixSliderPos;
        }
        curNum = Math.Max(0, maxNum);
        FixSliderPos();
        UpdateUI();
    }

    /// <summary>Chooses a number, at most the largest.</summary>
    public void SetNum(int num = 1)
    {
        curNum = Math.Clamp(num, 0, Math.Max(0, maxNum));
        FixSliderPos();
        UpdateUI();
        m_onValueChange?.Invoke();
    }

    public void Add() => curNum = Math.Min(curNum + 1, Math.Max(0, maxNum));

    public void Reduce() => curNum = Math.Max(curNum - 1, 0);

    /// <summary>Puts the slider where the number is.</summary>
    public void FixSliderPos()
    {
        if (m_slider != null)
            m_slider.SetSilently(maxNum < 1 ? 0 : (float)curNum / maxNum);
    }

    public void UpdateUI()
    {
        if (m_numLabel != null)
            m_numLabel.Text = m_displayFormat == NumDisplayFormat.Num_MaxNum ? $"{curNum}/{maxNum}" : $"{curNum}";
        if (m_reduce != null)
            m_reduce.Enabled = curNum > 0;
        if (m_add != null)
            m_add.Enabled = curNum < maxNum;
        if (resUpdate)
            UpdateRes();
    }

    private void OnDrag(float value)
    {
        var num = (int)MathF.Round(value * maxNum);
        if (num == curNum)
            return;
        curNum = num;
        UpdateUI();
        m_onValueChange?.Invoke();
    }

    private void Step(Action change)
    {
        change();
        FixSliderPos();
        UpdateUI();
        m_onValueChange?.Invoke();
    }
}
