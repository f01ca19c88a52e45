namespace Movra.Game;

/// <summary>
/// Two buttons that turn pages, and a label such as "2/5" with the current page and the number of pages.
/// </summary>
public class XPageBtn : XUIBehaviour
{
    private int m_max = 1;
    private int m_value = 1;

    public delegate void Callback(int page);

    public Button? LeftBtn { get; set; }

    public Button? RightBtn { get; set; }

    public Label? ValueLabel { get; set; }

    [NotInTemplate]
    public Callback? ChangeCb { get; set; }

    /// <summary>Whether the buttons react to clicks.</summary>
    public bool CanClick { get; set; }

    /// <summary>The number of pages. Setting it goes to the first page.</summary>
    [NotInTemplate]
    public int Max
    {
        get => m_max;
        set
        {
            m_max = Math.Max(0, value);
            Value = 1;
        }
    }

    /// <summary>The current page, starting with 1; 0 if there are no pages.</summary>
    [NotInTemplate]
    public int Value
    {
        get => m_value;
        set
        {
            m_value = Math.Clamp(value, 0, m_max);
            if (ValueLabel != null)
                ValueLabel.Text = $"{m_value}/{m_max}";
            LeftBtn?.Target.SetGrey(!CanClick || m_value < 2);
            RightBtn?.Target.SetGrey(!CanClick || m_value >= m_max);
            ChangeCb?.Invoke(m_value);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        LeftBtn.SetListener(() => Turn(-1));
        RightBtn.SetListener(() => Turn(1));
    }

    private void Turn(int pages)
    {
        if (CanClick && m_value + pages >= 1 && m_value + pages <= m_max)
            Value = m_value + pages;
    }
}
