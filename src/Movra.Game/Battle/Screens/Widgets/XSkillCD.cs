namespace Movra.Game;

/// <summary>Empties its sprite while a skill cools down.</summary>
public class XSkillCD : XUIBehaviour
{
    private Tween? m_cooling;

    private Sprite Sweep => Object.Need<Sprite>();

    public void CD(float time)
    {
        Init();
        m_cooling = Tween.Value(1, 0, time, share => Sweep.FillAmount = share, Object).Ease(Easing.Linear);
    }

    public void Init()
    {
        m_cooling?.Stop();
        Sweep.FillAmount = 0;
    }
}
