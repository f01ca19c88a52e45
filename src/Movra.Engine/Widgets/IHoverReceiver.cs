namespace Movra.Engine.Widgets;

/// <summary>A component that is called when the pointer enters or leaves its object.</summary>
public interface IHoverReceiver
{
    void OnHover(bool over);
}
