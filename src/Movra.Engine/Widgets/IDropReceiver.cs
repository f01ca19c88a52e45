namespace Movra.Engine.Widgets;

/// <summary>A component that is called when another object is dropped on its object.</summary>
public interface IDropReceiver
{
    void OnDrop(SceneObject dragged);
}
