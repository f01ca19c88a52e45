namespace Movra.Game;

/// <summary>The view of the city while the player steers the hero.</summary>
public sealed class CameraFollowHeroState(string name, CameraController controller) : CameraCityState(name, controller)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_camCtrl.cityCamera?.Followed = GetCameraTarget();
    }

    public override void End()
    {
        base.End();
        m_camCtrl.cityCamera?.Followed = null;
    }
}
