namespace Movra.Game;

/// <summary>The head of a side in a battle, within a ring that shows how much of its life is left.</summary>
public class XActiveSkillButton : XUIBehaviour
{
    public void SetIcon(string sprite)
    {
        var icon = xWidget<XTextureWithMask>("Icon");
        icon.ClearTexture();
        icon.SetTextureBySpriteName(sprite);
    }

    public void SetText(string text) => xLabel("actor_name").Text = text;

    public void SetRageBar(float f, bool anim = true) =>
        xWidget<XSmoothCircleSliderBar>("Rage").SetTargetValue(f, anim);
}
