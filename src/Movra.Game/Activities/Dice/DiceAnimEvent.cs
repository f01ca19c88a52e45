namespace Movra.Game;

/// <summary>Called by the animations of a die's face when they end, and passes that on to the dice model.</summary>
public class DiceAnimEvent : Component
{
    [NotInTemplate]
    public Action<string>? AnimEndEvent { get; set; }

    [Callable]
    public void AnimEnd() => AnimEndEvent?.Invoke(Object.Need<Animator>().CurrentName);
}
