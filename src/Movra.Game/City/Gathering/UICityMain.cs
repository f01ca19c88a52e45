namespace Movra.Game;

/// <summary>Shows only the hero's controls: the joystick, and the switch for automatic tree cutting.</summary>
[RequiresChild("joystickContainer", typeof(XJoystick))]
public sealed class UICityMain : XUI
{
    public UICityMain() => (uiType, modal) = (UI_TYPE.FULL_SCREEN, MODAL_TYPE.MODAL);

    public static void Show() => UIMgr.instance.ShowUI("CityMainUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        InputMgr.instance.SetJoystick(FindWidget<XJoystick>("joystickContainer"));
        UpdateAutoCutState();
        xButton("Leave").SetListener(static () => UIMain.ReturnToCity());
        xButton("AutoCutTree").SetListener(() =>
        {
            InputMgr.instance.SwitchMainHeroState();
            UpdateAutoCutState();
        });
    }

    private void UpdateAutoCutState() =>
        xButton("AutoCutTree").SetButtonSpriteName(
            PlayerPrefsManager.GetInt("AutoCutTree") == 1 ? "btn_fuzi" : "btn_fuzijinzhi");
}
