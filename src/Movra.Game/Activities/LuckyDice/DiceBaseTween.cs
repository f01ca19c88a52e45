namespace Movra.Game;

/// <summary>Base class of the signs on the lucky dice screen. A subclass can animate how its sign appears.</summary>
public abstract class DiceBaseTween : Component
{
    public virtual void Show(bool active, bool instant) => Object.SetActive(active);
}
