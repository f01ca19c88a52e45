namespace Movra.Game;

/// <summary>Another material on a unit, and the way back. A figure's skin is all the meshes on its joints.</summary>
public sealed class MaterialSwap
{
    private readonly List<(MeshRenderer Part, Material[] Old)> m_changed = [];

    /// <summary>Nothing changes when there is no such material.</summary>
    /// <param name="onTop">Draws it over the unit's own instead of in its place.</param>
    public void Replace(SceneObject unit, string path, bool onTop = false)
    {
        if (unit.FindAvatarController() is not { } view || ResourceManager.LoadMaterial(path) is not { } material)
            return;
        foreach (var part in view.meshRenderers)
        {
            Material[] old = part.Materials.Count > 0 ? [.. part.Materials] : [part.OwnMaterial];
            m_changed.Add((part, old));
            part.Materials = onTop ? [.. old, material] : [material, .. old[1..]];
        }
    }

    public void Restore()
    {
        for (var i = m_changed.Count - 1; i >= 0; i--)
            m_changed[i].Part.Materials = m_changed[i].Old;
        m_changed.Clear();
    }
}
