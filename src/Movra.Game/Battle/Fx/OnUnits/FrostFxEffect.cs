namespace Movra.Game;

/// <summary>
/// Covers a unit in ice: adds an instance of "res_path" for each of the unit's meshes, in the mesh's shape and current
/// pose.
/// </summary>
public sealed class FrostFxEffect : UnitFxEffect
{
    private const float Thickness = 1.05f;

    protected override bool ApplyTo(SceneObject unit)
    {
        if (!HasGraphics || unit.FindAvatarController() is not { } view)
            return true;
        SceneObjectEx.SetParent(Object, unit);
        foreach (var meshRenderer in view.meshRenderers)
        {
            if (LoadVisual() is not { } iceObject || iceObject.GetComponent<MeshRenderer>() is not { } iceRenderer)
                continue;
            iceRenderer.Mesh = meshRenderer.Mesh;
            iceObject.SyncTransform(meshRenderer.Object);
            iceObject.SetScale(meshRenderer.Transform.WorldScale / Transform.WorldScale * Thickness);
        }

        return true;
    }
}
