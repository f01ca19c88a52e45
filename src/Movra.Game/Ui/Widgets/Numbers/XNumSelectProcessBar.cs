namespace Movra.Game;

/// <summary>
/// Chooses how many: by a slider, or one by one with "Reduce" and "Add". It can tell what that many cost.
/// </summary>
public partial class XNumSelectProcessBar : XUIBehaviour
{
    private StdCallbackFunc? m_onValueChange;
    private NumDisplayFormat m_displayFormat;
    private Slider? slider;
    private Label? numLabel;
    private Button? m_reduce;
    private Button? m_add;
    private int m_room = int.MaxValue;

    public enum NumDisplayFormat
    {
        Num = 0,
        Num_MaxNum = 1,
    }

    [NotInTemplate]
    public int curNum { get; private set; }

    [NotInTemplate]
    public int maxNum { get; private set; }

    /// <summary>The least that can be chosen while there is that much.</summary>
    public int minNum { get; set; }

    private int EffectiveMin => Math.Clamp(minNum, 0, Math.Max(0, maxNum));

    /// <summary>Sets the selector up and chooses all.</summary>
    /// <param name="consumeCfg">What one costs, by the code of the resource.</param>
    /// <param name="SelfRes">What the player has.</param>
    /// <param name="TrainTime">The seconds that one takes.</param>
    public void SetNum(
        int maxNum, NumDisplayFormat displayFormat, StdCallbackFunc? onValueChange = null,
        JsonTree? consumeCfg = null, JsonTree? SelfRes = null, int TrainTime = 0)
    {
        if (resUpdate)
            SetCosts(consumeCfg, SelfRes, TrainTime);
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

    /// <summary>Chooses a number, at most the largest.</summary>
    public void SetNum(int num = 1)
    {
        curNum = Math.Clamp(num, EffectiveMin, Math.Max(0, maxNum));
        FixSliderPos();
        UpdateUI();
        m_onValueChange?.Invoke();
    }

    /// <summary>There is more or less to choose from than before: what was chosen stays as far as it can.</summary>
    public void SetMax(int max)
    {
        maxNum = max;
        SetNum(curNum);
    }

    public void Add() => curNum = Math.Min(curNum + 1, Math.Max(0, maxNum));

    public void Reduce() => curNum = Math.Max(curNum - 1, EffectiveMin);

    /// <summary>Tells how many more may be chosen, where several selectors share a limit.</summary>
    public void SetRoom(int room)
    {
        m_room = room;
        UpdateAdd();
    }

    /// <summary>Puts the slider where the number is.</summary>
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

    /// <summary>Takes the number that is nearest to the slider, which stays under the finger.</summary>
    public void OnDrag()
    {
        var num = slider != null
            ? (int)Math.Clamp(MathF.Round(slider.Value * maxNum), EffectiveMin, (double)Math.Max(0, maxNum))
            : curNum;
        if (num == curNum)
            return;
        curNum = num;
        UpdateUI();
        m_onValueChange?.Invoke();
    }

    public void OnDragFinish() => FixSliderPos();

    private void UpdateAdd() => m_add?.SetEnabled(curNum < maxNum && m_room > 0);

    private void OnSliderMoved(float value) => OnDrag();

    private void Step(Action change)
    {
        change();
        FixSliderPos();
        UpdateUI();
        m_onValueChange?.Invoke();
    }
}
