namespace Movra.Game;

/// <summary>Explains how a shield protects a city.</summary>
public class UIPeaceStateRule : XUI
{
    public UIPeaceStateRule() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xLabel("RuleDesc").SetTextKey("desc_paix_01");
    }
}
