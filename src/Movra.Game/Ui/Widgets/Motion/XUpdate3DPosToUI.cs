namespace Movra.Game;

/// <summary>Keeps a widget where the window shows an object of the scene.</summary>
public sealed class XUpdate3DPosToUI : XSmartBehaviour
{
    private const float MinScale = 0.6f;

    private int m_seenTarget = -1;
    private int m_seenCamera = -1;
    private Vector2 m_seenScreen;

    /// <summary>
    /// From this distance on the widget becomes smaller, as what it belongs to does; 0 keeps its size.
    /// </summary>
    public float ShrinksFrom { get; set; }

    /// <summary>Without one, or once it is gone, the widget stays where it is.</summary>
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
        var (target, eye) = (targetObj.Transform.Version, camera.Transform.Version);
        if (target == m_seenTarget && eye == m_seenCamera && screen == m_seenScreen)
            return;
        (m_seenTarget, m_seenCamera, m_seenScreen) = (target, eye, screen);
        UpdatePos();
    }
}
