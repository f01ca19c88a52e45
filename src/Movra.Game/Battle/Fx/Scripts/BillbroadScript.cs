namespace Movra.Game;

/// <summary>Gives its object the camera's rotation in every frame.</summary>
public sealed class BillbroadScript : Component
{
    public BILLBROADTYPE m_billboradType;

    public enum BILLBROADTYPE
    {
        LOOKATCAMERA = 0,

        /// <summary>
        /// Copies only the camera's rotation about the vertical axis, so that the object stays upright.
        /// </summary>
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
