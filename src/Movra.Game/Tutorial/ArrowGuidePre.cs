namespace Movra.Game;

/// <summary>The guide arrow: it follows its target and goes with it, or with the next touch.</summary>
public class ArrowGuidePre : XSmartBehaviour
{
    public SceneObject? targetObj { get; private set; }

    [NotInTemplate]
    public JsonTree? extJsonTree { get; private set; }

    public void SetTargetObj(SceneObject target, ArrowDirection direction, JsonTree? ext)
    {
        (targetObj, extJsonTree) = (target, ext);
        Object.Transform.LocalEulerAngles = new Vector3(0, 0, direction switch
        {
            ArrowDirection.TOP => 180,
            ArrowDirection.LEFT => -90,
            ArrowDirection.RIGHT => 90,
            _ => 0,
        });
        Follow();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PointerEvents.Current.Pressed += OnPressed;
    }

    protected override void OnDisabled()
    {
        PointerEvents.Current.Pressed -= OnPressed;
        base.OnDisabled();
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (targetObj != null && targetObj.ActiveInHierarchy)
            Follow();
        else
            ArrowManager.RemoveArrow();
    }

    private void Follow()
    {
        if (targetObj == null)
            return;
        if (targetObj.GetComponent<Region>() is not { } target)
        {
            Object.SetPosition(UIMgr.WorldPosToUIWorldPos(targetObj.GetPosition()));
            return;
        }
        target.Settle();
        var middle = new Vector3(target.LocalRect.Center, 0);
        Object.SetPosition(targetObj.Transform.TransformPoint(middle));
    }

    private void OnPressed(SceneObject? touched, bool isPressed)
    {
        if (isPressed)
            ArrowManager.RemoveArrow();
    }
}
