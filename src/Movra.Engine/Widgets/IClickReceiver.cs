namespace Movra.Engine.Widgets;

/// <summary>A component that handles clicks on its object.</summary>
public interface IClickReceiver
{
    void OnClick();
}
