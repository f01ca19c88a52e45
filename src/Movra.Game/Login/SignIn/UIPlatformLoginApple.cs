namespace Movra.Game;

/// <summary>Offers to sign in with an Apple account.</summary>
[RequiresChild("publish_copyright", typeof(Label))]
[RequiresChild("copyright", typeof(Label))]
public class UIPlatformLoginApple : XUI
{
    private const string ButtonSpritePrefix = "appleid_button_";

    public static void Show() => UIMgr.instance.ShowUI("PlatformLoginAppleUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xSubObject("btn_siginInWithApple").SetActive(true);
        GlobalManager.instance.eventService.FireEvent(CommonEventName.ShowUpdateUIProgress,
            JsonTree.Create("isShow", false));
    }

    protected override void OnStart()
    {
        base.OnStart();
        LegalNotice.Show(this);
        var button = xButton("btn_siginInWithApple");
        var name = ButtonSpritePrefix + LocalizationMgr.language;
        button.Image = XStyleMgr.instance.CheckSpriteName(name)
            ? name : ButtonSpritePrefix + LocalizationMgr.DEFAULT_LANGUAGE;
        button.SetListener(() =>
        {
            button.Object.SetActive(false);
            AccountMgr.instance.GetAccountLoginID("AS", null, enLoginActionType.Login);
        });
    }
}
