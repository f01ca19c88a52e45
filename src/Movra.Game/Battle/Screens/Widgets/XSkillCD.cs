namespace Movra.Game;

/// <summary>Empties its sprite while a skill cools down.</summary>
public class XSkillCD : XUIBehaviour
{
    private Tween? m_cooldownTween;

    private Sprite CooldownSprite => Object.Need<Sprite>();

    /// <summary>Starts to show a cooldown of the given number of seconds.</summary>
    public void CD(float time)
    {
        Init();
        m_cooldownTween =
            Tween.Value(1, 0, time, fraction => CooldownSprite.FillAmount = fraction, Object).Ease(Easing.Linear);
    }

    /// <summary>Shows that the skill isn't cooling down.</summary>
    public void Init()
    {
        m_cooldownTween?.Stop();
        CooldownSprite.FillAmount = 0;
    }
}
