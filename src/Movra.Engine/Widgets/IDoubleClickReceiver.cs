namespace Movra.Engine.Widgets;

/// <summary>A component that hears the second of two quick clicks, after the click itself.</summary>
public interface IDoubleClickReceiver
{
    void OnDoubleClick();
}
