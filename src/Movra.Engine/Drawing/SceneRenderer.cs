using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>
/// Draws the scene. Components add themselves when they are enabled and remove themselves when they are disabled.
/// </summary>
public sealed partial class SceneRenderer
{
    private readonly List<IDrawable> _drawables = [];
    private readonly List<Camera> _cameras = [];
    private readonly Dictionary<string, Material> _materials = [];

    public static SceneRenderer Current => GameHost.Current.GetService<SceneRenderer>();

    public IReadOnlyList<IDrawable> AllDrawables => _drawables;

    internal ReadOnlySpan<IDrawable> DrawableSpan => CollectionsMarshal.AsSpan(_drawables);

    /// <summary>The active cameras in drawing order.</summary>
    public IReadOnlyList<Camera> Cameras
    {
        get
        {
            SortCameras();
            return _cameras;
        }
    }

    public void Add(IDrawable drawable) => _drawables.Add(drawable);

    public void Remove(IDrawable drawable) => _drawables.Remove(drawable);

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    /// <summary>
    /// Returns the material that all renderers with this shader share if they have none of their own.
    /// </summary>
    internal Material GetSharedMaterial(string shader) =>
        _materials.TryGetValue(shader, out var material) ? material : _materials[shader] = new Material(shader);

    /// <summary>
    /// Sorts the cameras by depth. Insertion sort is fastest here, because they are nearly always in order already.
    /// </summary>
    private void SortCameras()
    {
        for (var i = 1; i < _cameras.Count; i++)
            for (var j = i; j > 0 && _cameras[j].Depth < _cameras[j - 1].Depth; j--)
                (_cameras[j], _cameras[j - 1]) = (_cameras[j - 1], _cameras[j]);
    }
}
