namespace Movra.Game;

/// <summary>
/// A numeric keypad. The buttons "0Btn" to "9Btn" below "NumBtn" append a digit to "num"; "clearBtn" deletes the last
/// digit.
/// </summary>
public class XCalculator : Component
{
    private string m_digits = "";

    private Label? NumLabel => Object.FindWidget<Label>("num");

    /// <summary>Appends a digit.</summary>
    public void UpdateAddBtnNum(int digit) => Show(m_digits + digit.ToString(CultureInfo.InvariantCulture));

    /// <summary>Deletes the last digit.</summary>
    public void UpdateRemoveBtnNum() => Show(m_digits.Length > 1 ? m_digits[..^1] : "");

    public string GetNum() => m_digits.Length > 0 ? m_digits : m_digits = "0";

    public void Clearn() => Show("");

    /// <summary>Sets the click handlers of the buttons.</summary>
    public void Calculator()
    {
        var keypad = Object.Need("NumBtn");
        for (var i = 0; i < 10; i++)
        {
            var digit = i;
            keypad.GetWidget<Button>($"{i}Btn").SetListener(() => UpdateAddBtnNum(digit));
        }
        Object.GetWidget<Button>("clearBtn").SetListener(UpdateRemoveBtnNum);
    }

    protected override void OnStarted() => Calculator();

    private void Show(string digits)
    {
        m_digits = digits;
        if (NumLabel is { } label)
            label.Text = digits.Length > 0 ? digits : "0";
    }
}
