namespace Movra.Engine.Widgets;

/// <summary>A component that is called when another object is dragged and dropped on its object.</summary>
public interface IDropReceiver
{
    void OnDrop(SceneObject dragged);
}
