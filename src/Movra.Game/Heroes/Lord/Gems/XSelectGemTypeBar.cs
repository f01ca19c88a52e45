namespace Movra.Game;

/// <summary>
/// Narrows a list of gems to one class of troops. Its tabs are "0", for all, to "5"; a second tap on a class goes back
/// to all.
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
