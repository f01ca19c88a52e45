namespace Movra.Game;

/// <summary>Notifies the dice model when an animation of a die's face has ended.</summary>
public class DiceAnimEvent : Component
{
    [NotInTemplate]
    public Action<string>? AnimEndEvent { get; set; }

    [Callable]
    public void AnimEnd() => AnimEndEvent?.Invoke(Object.Need<Animator>().CurrentClipName);
}
