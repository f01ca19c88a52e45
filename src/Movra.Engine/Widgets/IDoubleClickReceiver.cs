namespace Movra.Engine.Widgets;

/// <summary>
/// A component that handles double clicks on its object. It is called after the second click has been handled as a
/// click.
/// </summary>
public interface IDoubleClickReceiver
{
    void OnDoubleClick();
}
