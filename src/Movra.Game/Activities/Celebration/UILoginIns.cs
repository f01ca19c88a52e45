namespace Movra.Game;

/// <summary>Shows the login rewards on their own screen. They are also a tab of <see cref="UICelebration"/>.</summary>
public class UILoginIns : EventScreen
{
    public static void Show() => UIMgr.instance.ShowUI("LoginInsUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("login");
        ShowRewards();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubActivityController.NewDay, ShowRewards);
    }

    private void ShowRewards() => xWidget<XLoginRewards>("LoginInsInfo").Show(this, prefersClaimable: true);
}
