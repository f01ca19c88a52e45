namespace Movra.Game;

/// <summary>
/// Tells the player that an event between kingdoms is locked for him. Counts down until it is unlocked, then closes.
/// </summary>
public class UICrossKLockedMessageBox : XUI
{
    public UICrossKLockedMessageBox() => modal = MODAL_TYPE.MODAL;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xLabel("Message").Text = Localization.Get(e.ps.GetString("msg"));
        ShowTime(e.ps.GetInt("lockedTime"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("Btn_ok").SetListener(CloseUI);
    }

    private void ShowTime(int unlockTime)
    {
        var countdown = xWidget<XCountdown>("Xcountdown");
        var seconds = unlockTime - TimeMgr.instance.GetTimeStamp();
        countdown.Object.SetActive(seconds > 0);
        if (seconds > 0)
            countdown.StartCountdown(seconds, CloseUI);
    }
}
