/*
 * Finds the parts of a unit's HUD on first use and keeps them in the properties' backing fields.
 * AvatarController calls Init once after creating the widget, then sets the bars, name and texts.
 */
namespace Movra.Game;

/// <summary>The bars, the name and the floating texts over a unit.</summary>
public sealed class HudUIBehavior : XUIBehaviour
{
    public XMultiSmoothSlideBar bloodBar => field ??= xWidget<XMultiSmoothSlideBar>("HpBar");

    public XMultiSmoothSlideBar angerBar => field ??= xWidget<XMultiSmoothSlideBar>("AngerBar");

    public Label nameLbl => field ??= xLabel("Name");

    public FlowTextController flowCtrl => field ??= Object.NeedInChildren<FlowTextController>();

    public void Init(SceneObject unit)
    {
        Object.Name = "hud-" + unit.Name;
        // Makes the widget follow the attachment point at the unit's top.
        Object.CheckAddComponent<UIFollowTarget>().target = unit.GetAnimationController().attach_top;
    }

    public void ShowBars(bool health, bool rage)
    {
        bloodBar.Object.SetActive(health);
        angerBar.Object.SetActive(rage);
    }
}
