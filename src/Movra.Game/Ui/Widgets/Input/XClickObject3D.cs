namespace Movra.Game;

/// <summary>
/// A 3D object that can be clicked where no widget covers it. It needs a collider on the layer "XObject".
/// </summary>
public sealed class XClickObject3D : XSmartBehaviour, IClickReceiver
{
    /// <summary>Called on a click, with the object as "obj".</summary>
    [NotInTemplate]
    public XCallbackFunc? CallBack { get; set; }

    public void OnClick3D(SceneObject obj) => CallBack?.Invoke(JsonTree.Create("obj", Object));

    void IClickReceiver.OnClick() => GlobalManager.RaycastXObject(out _, OnClick3D);
}
