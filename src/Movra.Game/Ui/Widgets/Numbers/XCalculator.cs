namespace Movra.Game;

/// <summary>
/// A numeric keypad. The buttons "0Btn" to "9Btn" below "NumBtn" append a digit to "num"; "clearBtn" deletes the last
/// digit.
/// </summary>
public class XCalculator : Component
{
    private string strNum = "";

    private Label? NumLabel => Object.FindWidget<Label>("num");

    public void UpdateAddBtnNum(int index) => Show(strNum + index.ToString(CultureInfo.InvariantCulture));

    public void UpdateRemoveBtnNum() => Show(strNum.Length > 1 ? strNum[..^1] : "");

    public string GetNum() => strNum.Length > 0 ? strNum : strNum = "0";

    public void Clearn() => Show("");

    /// <summary>Sets the click handlers of the buttons.</summary>
    public void Calculator()
    {
        var keys = Object.Need("NumBtn");
        for (var i = 0; i < 10; i++)
        {
            var digit = i;
            keys.GetWidget<Button>($"{i}Btn").SetListener(() => UpdateAddBtnNum(digit));
        }
        Object.GetWidget<Button>("clearBtn").SetListener(UpdateRemoveBtnNum);
    }

    protected override void OnStarted() => Calculator();

    private void Show(string digits)
    {
        strNum = digits;
        if (NumLabel is { } label)
            label.Text = digits.Length > 0 ? digits : "0";
    }
}
