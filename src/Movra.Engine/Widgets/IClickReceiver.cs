namespace Movra.Engine.Widgets;

/// <summary>A component that hears when its object is clicked.</summary>
public interface IClickReceiver
{
    void OnClick();
}
