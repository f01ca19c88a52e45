namespace Movra.Game;

/// <summary>Tells a die's model that a clip of one of its faces is over.</summary>
public class DiceAnimEvent : Component
{
    [NotInTemplate]
    public Action<string>? AnimEndEvent { get; set; }

    [Callable]
    public void AnimEnd() => AnimEndEvent?.Invoke(Object.Need<Animator>().CurrentName);
}
