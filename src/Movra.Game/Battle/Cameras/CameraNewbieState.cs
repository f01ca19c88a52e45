namespace Movra.Game;

/// <summary>Leaves the camera where it is and reports to the tutorial which unit was tapped.</summary>
public sealed class CameraNewbieState(string name, CameraController controller) : CameraState(name, controller)
{
    public override void OnClick()
    {
        if (GlobalManager.RaycastByScreenPos("XObject") is not { } unit)
            return;
        Log.Info("click name:" + unit.Name);
        GlobalManager.instance.currentState?.OnEvent(XEvent.Create("click", "event", "click", "hero", unit.Name));
    }
}
