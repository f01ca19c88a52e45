namespace Movra.Game;

/// <summary>The portrait of a side in a battle. The ring around it shows the side's remaining health.</summary>
public class XActiveSkillButton : XUIBehaviour
{
    public void SetIcon(string sprite)
    {
        var icon = xWidget<XTextureWithMask>("Icon");
        icon.ClearTexture();
        icon.SetTextureBySpriteName(sprite);
    }

    public void SetText(string text) => xLabel("actor_name").Text = text;

    /// <summary>Sets the health that the ring shows, as a fraction of the maximum.</summary>
    public void SetRageBar(float f, bool anim = true) =>
        xWidget<XSmoothCircleSliderBar>("Rage").SetTargetValue(f, anim);
}
