namespace Movra.Game;

/// <summary>
/// A row of tabs that filters gems by troop class. A tab's name is the number of its class, or "0" for all. A second
/// tap on the selected class shows all again.
/// </summary>
public class XSelectGemTypeBar : XUIBehaviour
{
    private Action? _changed;

    [NotInTemplate]
    public int m_select_type { get; private set; }

    private UIToggleEx Tabs => Object.Need<UIToggleEx>();

    public void Init(Action change_cb)
    {
        _changed = change_cb;
        Tabs.SetListener(() =>
        {
            var tapped = int.Parse(Tabs.currentTab!.Name, CultureInfo.InvariantCulture);
            SetSelectType(tapped == m_select_type ? 0 : tapped);
        });
        SetSelectType(0);
    }

    public void SetSelectType(int type)
    {
        m_select_type = type;
        Tabs.SetTab($"{type}", false);
        _changed?.Invoke();
    }
}
