namespace Movra.Game;

/// <summary>
/// A shell of ice: a copy of "res_path" in the shape of each of the unit's meshes, as they stand at this moment.
/// </summary>
public sealed class FrostFxEffect : UnitFxEffect
{
    private const float Thickness = 1.05f;

    protected override bool PutOn(SceneObject unit)
    {
        if (!IsShown || unit.FindAvatarController() is not { } view)
            return true;
        SceneObjectEx.SetParent(Object, unit);
        foreach (var part in view.meshRenderers)
        {
            if (LoadVisual() is not { } shell || shell.GetComponent<MeshRenderer>() is not { } ice)
                continue;
            ice.Mesh = part.Mesh;
            shell.SyncTransform(part.Object);
            shell.SetScale(part.Transform.WorldScale / Transform.WorldScale * Thickness);
        }

        return true;
    }
}
