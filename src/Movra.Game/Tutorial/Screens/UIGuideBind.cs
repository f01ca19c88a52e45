namespace Movra.Game;

/// <summary>Invites a player with a guest account to bind it to a permanent account.</summary>
[RequiresChild("ContainerReward")]
public class UIGuideBind : XUI
{
    public UIGuideBind() => (modal, animationMode) = (MODAL_TYPE.MODAL_WITH_DARK, ANIMATION_MODE.SCALE);

    public static void ShowUI() => UIMgr.instance.ShowUI("GuideBindUI");

    protected override void OnStart()
    {
        base.OnStart();
        xButton("Facebook").SetListener(UILink.ShowUI);
    }
}
