namespace Movra.Game;

/// <summary>
/// A number within limits. The player changes it with "Reduce" and "Add", or types it after a click on "NumBtn".
/// </summary>
[RequiresChild("NumBtn/num", typeof(Label))]
public sealed class XInputNumLrCtrl : XUIBehaviour
{
    private int _number;
    private bool _show_max;

    public int Max { get; set; } = int.MaxValue;

    public int Min { get; set; }

    /// <summary>Numbers above this value are grey while <see cref="ShowMax"/> is set. -1 turns this off.</summary>
    public int DividingValue { get; set; } = -1;

    /// <summary>The current number. Setting it applies the limits and updates the label.</summary>
    [NotInTemplate]
    public int Number
    {
        get => _number;
        set
        {
            _number = Math.Min(Math.Max(value, Min), Max);
            FindWidget<Button>("Add")?.SetEnabled(_number < Max);
            FindWidget<Button>("Reduce")?.SetEnabled(_number > Min);
            if (FindWidget<Label>("NumBtn/num") is { } label)
                label.Text = ToText();
        }
    }

    /// <summary>Whether the upper limit is shown beside the number.</summary>
    [NotInTemplate]
    public bool ShowMax
    {
        get => _show_max;
        set
        {
            _show_max = value;
            Number = _number;
        }
    }

    /// <summary>
    /// Sets the limits. They don't change the current number until <see cref="Number"/> is set again.
    /// </summary>
    public void SetMinMax(int min, int max) => (Min, Max) = (Math.Min(min, max), max);

    public void SetDividingValue(int value) => DividingValue = value;

    public void ResetDividingValue() => DividingValue = -1;

    protected override void OnStart()
    {
        base.OnStart();
        xButton("Add").SetListener(() => Number++);
        xButton("Reduce").SetListener(() => Number--);
        if (FindChild("NumBtn") is { } numberField)
            numberField.SetListener(() =>
                UINumInput.Show(numberField, parameters => Number = parameters.GetInt("num")));
    }

    private string ToText() =>
        !_show_max ? $"{_number:N0}"
        : Max < 1 ? $"[BB0303]{_number:N0}[-][FFE5C4]/1[-]"
        : DividingValue >= 0 && _number > DividingValue ? $"[ADA6A6]{_number:N0}[-][FFE5C4]/{Max:N0}[-]"
        : $"[FFE5C4]{_number:N0}/{Max:N0}[-]";
}
