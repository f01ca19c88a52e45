namespace Movra.Game;

/// <summary>Marks a widget as belonging to an object of the city.</summary>
public sealed class SceneItem2DUI : XSmartBehaviour
{
    public SceneObject? targetObj { get; set; }
}
