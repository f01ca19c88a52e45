namespace Movra.Game;

/// <summary>Keeps its object turned as the camera is.</summary>
public sealed class BillbroadScript : Component
{
    public BILLBROADTYPE m_billboradType;

    public enum BILLBROADTYPE
    {
        LOOKATCAMERA = 0,

        /// <summary>Stays upright.</summary>
        LOOKATY = 1,
    }

    protected override void OnFrame()
    {
        if (GlobalManager.mainCamera is { } camera)
            Transform.Rotation = m_billboradType == BILLBROADTYPE.LOOKATCAMERA
                ? camera.Transform.Rotation
                : Rotations.FromEuler(0, camera.Transform.EulerAngles.Y, 0);
    }
}
