namespace Movra.Engine.Widgets;

/// <summary>A component that hears when something dragged is let go over its object.</summary>
public interface IDropReceiver
{
    void OnDrop(SceneObject dragged);
}
