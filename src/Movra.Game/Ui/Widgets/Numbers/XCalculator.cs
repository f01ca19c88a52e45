namespace Movra.Game;

/// <summary>A digit pad: "0Btn" to "9Btn" below "NumBtn" add a digit to "num", "clearBtn" takes the last one away.</summary>
public class XCalculator : Component
{
    private string m_strNum = "";

    private Label? NumLabel => Object.GetWidget<Label>("num");

    public void UpdateAddBtnNum(int index) => Show(m_strNum + index.ToString(CultureInfo.InvariantCulture));

    public void UpdateRemoveBtnNum() => Show(m_strNum.Length > 1 ? m_strNum[..^1] : "");

    public string GetNum() => m_strNum.Length > 0 ? m_strNum : m_strNum = "0";

    public void Clearn() => Show("");

    protected override void OnStarted()
    {
        for (var i = 0; i < 10; i++)
        {
            var digit = i;
            Object.GetWidget<Button>($"NumBtn/{i}Btn").SetListener(() => UpdateAddBtnNum(digit));
        }
        Object.GetWidget<Button>("clearBtn").SetListener(UpdateRemoveBtnNum);
    }

    private void Show(string digits)
    {
        m_strNum = digits;
        if (NumLabel is { } label)
            label.Text = digits.Length > 0 ? digits : "0";
    }
}
