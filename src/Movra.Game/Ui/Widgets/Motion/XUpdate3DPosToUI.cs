namespace Movra.Game;

/// <summary>Keeps a widget at the position in the window at which an object of the scene appears.</summary>
public sealed class XUpdate3DPosToUI : XSmartBehaviour
{
    private const float MinScale = 0.6f;

    private int m_lastTargetVersion = -1;
    private int m_lastCameraVersion = -1;
    private Vector2 m_lastScreenSize;

    /// <summary>
    /// The distance from the camera beyond which the widget becomes smaller, like the object it follows. With 0, the
    /// widget keeps its size.
    /// </summary>
    public float ShrinksFrom { get; set; }

    /// <summary>The object to follow. Without one, the widget stays where it is.</summary>
    [NotInTemplate]
    public SceneObject? targetObj { get; private set; }

    public void SetTarget(SceneObject? target)
    {
        targetObj = target;
        UpdatePos();
    }

    public void UpdatePos()
    {
        if (targetObj == null)
            return;
        Object.SetPosition(UIMgr.WorldPosToUIWorldPos(targetObj.GetPosition()));
        if (ShrinksFrom > 0)
        {
            Object.SetScale(Math.Clamp(
                ShrinksFrom / GlobalManager.mainCamera!.WorldToViewport(targetObj.GetPosition()).Z, MinScale, 1));
        }
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (targetObj == null || GlobalManager.mainCamera is not { } camera)
            return;
        var screen = new Vector2(camera.PixelWidth, camera.PixelHeight);
        var (targetVersion, cameraVersion) = (targetObj.Transform.Version, camera.Transform.Version);
        if (targetVersion == m_lastTargetVersion && cameraVersion == m_lastCameraVersion && screen == m_lastScreenSize)
            return;
        (m_lastTargetVersion, m_lastCameraVersion, m_lastScreenSize) = (targetVersion, cameraVersion, screen);
        UpdatePos();
    }
}
