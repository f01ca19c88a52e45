namespace Movra.Game;

/// <summary>The first logo screen that appears when the program starts.</summary>
public class UILogo : XUI
{
    public UILogo()
    {
        modal = MODAL_TYPE.MODAL;
        uiType = UI_TYPE.FULL_SCREEN;
        animationMode = ANIMATION_MODE.ALPHA;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Log.Info("ui logo show");
    }
}
