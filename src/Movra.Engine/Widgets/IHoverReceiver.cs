namespace Movra.Engine.Widgets;

/// <summary>A component that hears when the pointer comes over its object and leaves it.</summary>
public interface IHoverReceiver
{
    void OnHover(bool over);
}
