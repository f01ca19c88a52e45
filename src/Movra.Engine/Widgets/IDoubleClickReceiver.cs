namespace Movra.Engine.Widgets;

/// <summary>
/// A component that handles double clicks on its object. The second click is reported as a normal click first.
/// </summary>
public interface IDoubleClickReceiver
{
    void OnDoubleClick();
}
