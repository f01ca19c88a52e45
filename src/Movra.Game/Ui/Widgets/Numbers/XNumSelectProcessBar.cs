namespace Movra.Game;

/// <summary>
/// Selects a quantity with a slider or with the buttons "Reduce" and "Add". It can also show the cost of that quantity.
/// </summary>
public partial class XNumSelectProcessBar : XUIBehaviour
{
    private StdCallbackFunc? m_onValueChange;
    private NumDisplayFormat m_displayFormat;
    private Slider? slider;
    private Label? numLabel;
    private Button? m_reduce;
    private Button? m_add;
    private int m_maxIncrease = int.MaxValue;

    public enum NumDisplayFormat
    {
        Num = 0,
        Num_MaxNum = 1,
    }

    [NotInTemplate]
    public int curNum { get; private set; }

    [NotInTemplate]
    public int maxNum { get; private set; }

    /// <summary>
    /// The smallest quantity that can be selected. If fewer units are available, only the available quantity can be
    /// selected.
    /// </summary>
    public int minNum { get; set; }

    private int EffectiveMin => Math.Clamp(minNum, 0, Math.Max(0, maxNum));

    /// <summary>Sets up the selector and selects the largest quantity.</summary>
    /// <param name="unitCost">The cost of one unit, by resource code.</param>
    /// <param name="ownedResources">The player's resources, by resource code.</param>
    /// <param name="secondsPerUnit">The seconds needed for one unit.</param>
    public void SetNum(
        int maxNum, NumDisplayFormat displayFormat, StdCallbackFunc? onValueChange = null,
        JsonTree? unitCost = null, JsonTree? ownedResources = null, int secondsPerUnit = 0)
    {
        if (resUpdate)
            SetCosts(unitCost, ownedResources, secondsPerUnit);
        (this.maxNum, m_displayFormat, m_onValueChange) = (maxNum, displayFormat, onValueChange);
        slider = Object.GetComponentInChildren<Slider>();
        numLabel = FindWidget<Label>("num");
        (m_reduce, m_add) = (FindWidget<Button>("Reduce"), FindWidget<Button>("Add"));
        m_reduce.SetListener(() => Step(Reduce));
        m_add.SetListener(() => Step(Add));
        if (slider != null)
        {
            slider.Handlers.Remove(OnSliderMoved);
            slider.Handlers.Add(OnSliderMoved);
            slider.Released = OnDragFinish;
        }
        curNum = Math.Max(0, maxNum);
        FixSliderPos();
        UpdateUI();
    }

    /// <summary>Selects a quantity, limited to the allowed range.</summary>
    public void SetNum(int quantity = 1)
    {
        curNum = Math.Clamp(quantity, EffectiveMin, Math.Max(0, maxNum));
        FixSliderPos();
        UpdateUI();
        m_onValueChange?.Invoke();
    }

    /// <summary>Changes the largest quantity. The selected quantity stays if it is still allowed.</summary>
    public void SetMax(int max)
    {
        maxNum = max;
        SetNum(curNum);
    }

    /// <summary>Increases the quantity by 1 if possible, without updating the display.</summary>
    public void Add() => curNum = Math.Min(curNum + 1, Math.Max(0, maxNum));

    /// <summary>Reduces the quantity by 1 if possible, without updating the display.</summary>
    public void Reduce() => curNum = Math.Max(curNum - 1, EffectiveMin);

    /// <summary>
    /// Sets how many more units can be selected, for several selectors that share a limit. At 0, the "Add" button is
    /// disabled.
    /// </summary>
    public void SetMaxIncrease(int maxIncrease)
    {
        m_maxIncrease = maxIncrease;
        UpdateAdd();
    }

    /// <summary>Moves the slider to the position of the selected quantity.</summary>
    public void FixSliderPos()
    {
        if (slider != null)
            slider.SetSilently(maxNum < 1 ? 0 : (float)curNum / maxNum);
    }

    public void UpdateUI()
    {
        if (numLabel != null)
            numLabel.Text = m_displayFormat == NumDisplayFormat.Num_MaxNum
                ? NumberFormat.Fraction(curNum, maxNum)
                : NumberFormat.Grouped(curNum);
        m_reduce?.SetEnabled(curNum > EffectiveMin);
        UpdateAdd();
        if (resUpdate)
            UpdateRes();
    }

    /// <summary>Selects the quantity nearest to the slider, but leaves the slider under the finger.</summary>
    public void OnDrag()
    {
        var quantity = slider != null
            ? (int)Math.Clamp(MathF.Round(slider.Value * maxNum), EffectiveMin, (double)Math.Max(0, maxNum))
            : curNum;
        if (quantity == curNum)
            return;
        curNum = quantity;
        UpdateUI();
        m_onValueChange?.Invoke();
    }

    public void OnDragFinish() => FixSliderPos();

    private void UpdateAdd() => m_add?.SetEnabled(curNum < maxNum && m_maxIncrease > 0);

    private void OnSliderMoved(float value) => OnDrag();

    private void Step(Action change)
    {
        change();
        FixSliderPos();
        UpdateUI();
        m_onValueChange?.Invoke();
    }
}
