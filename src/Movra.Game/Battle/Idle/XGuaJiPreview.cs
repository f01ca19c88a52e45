namespace Movra.Game;

/// <summary>
/// A small live view of the city on the campaign map. The city is paused while other screens cover the map.
/// </summary>
public class XGuaJiPreview : Picture
{
    private const int MaxTextureWidth = 1024;

    private RenderTexture? m_renderTexture;
    private Camera? m_camera;
    private bool m_wasCameraOn;

    public void Init()
    {
        if (m_camera != null || (m_camera = GlobalManager.mainCamera) == null)
            return;
        var aspect = (float)Width / Height;
        var width = Math.Min(MaxTextureWidth, (int)BitOperations.RoundUpToPowerOf2((uint)Width));
        Texture = m_renderTexture = new RenderTexture(width,
            (int)BitOperations.RoundUpToPowerOf2((uint)MathF.Round(width / aspect)));
        m_wasCameraOn = m_camera.Enabled;
        m_camera.Enabled = true;
        m_camera.FixedAspect = aspect;
        m_camera.Target = m_renderTexture;
        GuaJiController.SetBattleCamera();
    }

    /// <summary>
    /// Converts a position in the scene that the preview shows. Returns the position that would appear at the same
    /// point of the screen if the main camera filled the screen.
    /// </summary>
    public Vector3 ToFullScreenPoint(Vector3 position)
    {
        var (camera, corners) = (GlobalManager.mainCamera!, WorldCorners);
        var (low, high) =
            (GlobalManager.uiCamera.WorldToViewport(corners[0]), GlobalManager.uiCamera.WorldToViewport(corners[2]));
        var viewportPoint = camera.WorldToViewport(position);
        return camera.ViewportToWorld((low + (high - low) * viewportPoint) with { Z = viewportPoint.Z });
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_camera == null || Time.Frame % 2 != 0)
            return;
        if (UIMgr.instance.GetCurrentUI()?.uiName == UILevel.Screen)
            GuaJiController.ResumeBattle();
        else
            GuaJiController.PauseBattle();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (m_camera != null && !GlobalManager.isQuitting)
        {
            m_camera.Enabled = m_wasCameraOn;
            m_camera.FixedAspect = default;
            m_camera.Target = null;
            GuaJiController.ResumeBattle();
            if (GlobalManager.cameraController is { current_state: CameraGuaJiState } view)
            {
                view.FollowSceneObject(null, "zhucheng", null, reset: false, canDrag: true);
                view.cityCamera?.Restore();
                view.UpdateDefaultCityState(false);
            }
        }
        m_renderTexture?.Release();
        (m_camera, m_renderTexture, Texture) = (null, null, null);
    }
}
