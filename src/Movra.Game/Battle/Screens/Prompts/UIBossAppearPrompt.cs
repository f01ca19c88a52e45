/*
 * Shrinks a banner from double to normal size when it is shown, then subtracts the update interval
 * from a configured number of seconds and closes the banner once they are used up.
 */
namespace Movra.Game;

/// <summary>A banner that warns of a boss and closes by itself.</summary>
public class UIBossAppearPrompt : XUI
{
    private float m_secondsLeft;

    public UIBossAppearPrompt() => m_clickThrough = true;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        topFrame!.SetScale(2);
        Tween.Scale(topFrame!, Vector3.One, 0.2f);
        m_secondsLeft = ConfigManager.misc.GetFloat("boss_appear_prompt_keep_time");
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        if ((m_secondsLeft -= m_waitInterval) <= 0)
            CloseUI();
    }
}
