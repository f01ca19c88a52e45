namespace Movra.Engine.Widgets;

/// <summary>A component that hears when its object is pressed and let go.</summary>
public interface IPressReceiver
{
    void OnPress(bool pressed);
}
