namespace Movra.Game;

/// <summary>Gives all meshes of a unit another material, and can restore the old ones.</summary>
public sealed class MaterialSwap
{
    private readonly List<(MeshRenderer Renderer, Material[] Old)> m_changed = [];

    /// <summary>Applies a material to a unit. Does nothing if the material doesn't exist.</summary>
    /// <param name="onTop">Whether to draw the material over the unit's own materials instead of replacing the first of
    /// them.</param>
    public void Replace(SceneObject unit, string path, bool onTop = false)
    {
        if (unit.FindAvatarController() is not { } avatar || ResourceManager.LoadMaterial(path) is not { } material)
            return;
        foreach (var renderer in avatar.meshRenderers)
        {
            Material[] old = renderer.Materials.Count > 0 ? [.. renderer.Materials] : [renderer.OwnMaterial];
            m_changed.Add((renderer, old));
            renderer.Materials = onTop ? [.. old, material] : [material, .. old[1..]];
        }
    }

    public void Restore()
    {
        for (var i = m_changed.Count - 1; i >= 0; i--)
            m_changed[i].Renderer.Materials = m_changed[i].Old;
        m_changed.Clear();
    }
}
