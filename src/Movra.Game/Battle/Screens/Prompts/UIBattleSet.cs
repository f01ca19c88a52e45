namespace Movra.Game;

/// <summary>
/// Lets the player choose what battles display. The object of each row is named after the setting that the row changes.
/// </summary>
public class UIBattleSet : XUI
{
    public UIBattleSet() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private IEnumerable<(string Key, UIToggleEx Switch)> Rows =>
        xSubObject("panel/list").GetSubObjects()
            .Select(static row => (row.Name, row.GetWidget<UIToggleEx>("SwitchOnTime")));

    public static void Show() => UIMgr.instance.ShowUI("BattleSet");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var (key, toggle) in Rows)
            toggle.SetTab(OtherManager.getInstance().GetBattleOnOff(key));
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (key, toggle) in Rows)
            toggle.SetListener(() =>
            {
                if (toggle.currentTab is not { } tab)
                    return;
                OtherManager.getInstance().SetBattleOnOff(key, tab.Name);
                OtherManager.getInstance().SaveBattleSet();
            });
    }
}
