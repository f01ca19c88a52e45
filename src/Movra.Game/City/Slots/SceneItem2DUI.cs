namespace Movra.Game;

/// <summary>Links a widget to the city object that it belongs to.</summary>
public sealed class SceneItem2DUI : XSmartBehaviour
{
    public SceneObject? targetObj { get; set; }
}
