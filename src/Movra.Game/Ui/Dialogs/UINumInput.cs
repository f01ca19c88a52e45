namespace Movra.Game;

/// <summary>Shows a number pad beside a field. The digits can also be typed on the keyboard.</summary>
public class UINumInput : XUI
{
    /// <summary>The largest number of digits that always fits an int.</summary>
    private const int MaxDigits = 9;

    private UIEventCallback? m_cb;

    public UINumInput() => modal = MODAL_TYPE.MODAL;

    private Label NumberLabel => xLabel("numBG/num");

    /// <param name="callback">Called with the entered number as "num".</param>
    public static void Show(SceneObject target, UIEventCallback callback) =>
        UIMgr.instance.ShowUI("NumInputUI", JsonTree.Create("target", target, "cb", callback));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_cb = e.ps.GetUIEventCallback("cb");
        CleanNum();
        var target = e.ps.GetSceneObject("target");
        if (target == null || target.GetComponent<Widget>() is not { } field)
        {
            CloseUI();
            return;
        }
        var pad = xSubObject("CalculatorBG");
        pad.Transform.Position = field.WorldCorners[0];
        UIMgr.EnsureUIInDesktop(pad);
    }

    public override void OnClickScreen()
    {
        base.OnClickScreen();
        CloseUI();
    }

    public void CleanNum() => NumberLabel.Text = "0";

    public void AddNum(int digit)
    {
        var digits = NumberLabel.Text == "0" ? "" : NumberLabel.Text;
        if (digits.Length < MaxDigits)
            NumberLabel.Text = digits + digit.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Removes the last digit.</summary>
    public void RemoveNum() => NumberLabel.Text = NumberLabel.Text is { Length: > 1 } digits ? digits[..^1] : "0";

    protected override void OnStart()
    {
        base.OnStart();
        for (var i = 0; i <= 9; i++)
        {
            var digit = i;
            xButton($"{digit}Btn").SetListener(() => AddNum(digit));
        }
        xButton("clearBtn").SetListener(RemoveNum);
        xButton("SureBtn").SetListener(Confirm);
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        var keyboard = InputState.Current;
        foreach (var character in keyboard.Text)
            if (char.IsAsciiDigit(character))
                AddNum(character - '0');
        if (keyboard.WasTyped(Key.Backspace))
            RemoveNum();
        if (keyboard.WasPressed(Key.Enter) || keyboard.WasPressed(Key.NumpadEnter))
            Confirm();
    }

    private void Confirm()
    {
        m_cb?.Invoke(JsonTree.Create("num", int.Parse(NumberLabel.Text, CultureInfo.InvariantCulture)));
        CloseUI();
    }
}
