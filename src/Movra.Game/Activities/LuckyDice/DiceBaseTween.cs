namespace Movra.Game;

/// <summary>A sign of the lucky dice.</summary>
public abstract class DiceBaseTween : Component
{
    public virtual void Show(bool active, bool instant) => Object.SetActive(active);
}
