namespace Movra.Engine.Widgets;

/// <summary>A component that is called when its object is pressed and released.</summary>
public interface IPressReceiver
{
    void OnPress(bool pressed);
}
