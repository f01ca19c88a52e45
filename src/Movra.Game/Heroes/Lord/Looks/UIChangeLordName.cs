/*
 * Offers two buttons that both open UIResetLordGenius, with "CN1" for the name and "CN2" for the
 * nickname. The same codes end the red point keys, so each button's badge is read from its own
 * key, on show and again after a change.
 */
namespace Movra.Game;

/// <summary>Lets the player choose between changing the lord's name and his nickname.</summary>
public class UIChangeLordName : LordScreen
{
    public static void Show() => Open("ChangeLordNameUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateRed();
    }

    public void UpdateRed()
    {
        xSubObject("ChangeName").SetGuidePoint(RedPoints.IsNeedHandle("lord.change_name.CN1"));
        xSubObject("ChangeNickName").SetGuidePoint(RedPoints.IsNeedHandle("lord.change_name.CN2"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ChangeName", static () => UIResetLordGenius.Show("CN1", "changeName", null));
        OnTap("ChangeNickName", static () => UIResetLordGenius.Show("CN2", "changeNickName", null));
        RedrawOnRedPoints(UpdateRed, "lord.change_name");
    }
}
