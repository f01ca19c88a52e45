using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>
/// Draws something with materials. The first one decides the place in the drawing order; all are drawn in turn.
/// </summary>
public abstract class Renderer : Component, IDrawable
{
    private static readonly ShaderProperty s_clipArea = "clipArea";

    private readonly List<Material> _materials = [];
    private Material? _own;

    /// <summary>The first material, which others may share: changing it changes them too.</summary>
    public Material? Material
    {
        get => _materials.Count > 0 ? _materials[0] : null;
        set
        {
            if (_materials.Count > 0)
                _materials.RemoveAt(0);
            if (value != null)
                _materials.Insert(0, value);
        }
    }

    /// <summary>The first material as a copy that only this renderer uses, made at the first call.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (_own is null || !ReferenceEquals(_own, Material))
                Material = _own = Material is { } shared ? new Material(shared) : new Material(DefaultShader);
            return _own;
        }
    }

    /// <summary>All materials. Each one draws the whole shape, over those before it.</summary>
    [NotInTemplate]
    public IReadOnlyList<Material> Materials
    {
        get => _materials;
        set
        {
            var materials = value.ToArray();
            _materials.Clear();
            _materials.AddRange(materials);
        }
    }

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>
    /// The box around all that is drawn of an object and what hangs below it, hidden things left out.
    /// </summary>
    public static Bounds BoundsOf(SceneObject root)
    {
        var bounds = new Bounds();
        foreach (var renderer in root.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
            if (renderer.Enabled && renderer.Mesh != null)
                bounds = bounds.Include(renderer.Bounds);
        return bounds;
    }

    int IDrawable.Layer => Object.Layer;

    public int RenderQueue => Material is { } first ? first.RenderQueue : Shader.Find(DefaultShader).RenderQueue;

    /// <summary>The shader that it gets when nobody gives it a material.</summary>
    protected abstract string DefaultShader { get; }

    public virtual bool IsSeen(in DrawContext context) => true;

    /// <summary>
    /// Solid things from near to far, so that hidden points are never coloured; see-through ones from far to near.
    /// </summary>
    public virtual float GetOrder(in DrawContext context)
    {
        var distance = Vector3.DistanceSquared(Bounds.Center, context.Eye);
        return RenderQueue < 2500 ? distance : -distance;
    }

    public void Draw(in DrawContext context)
    {
        EnsureMaterial();
        foreach (var material in _materials)
        {
            var shader = material.Use();
            Lights.Current.Apply(shader, Object.Layer);
            // A panel that used the shader before may have left its edges there.
            shader.Set(s_clipArea, Vector4.Zero);
            DrawShape(shader, context);
        }
    }

    protected void EnsureMaterial()
    {
        if (_materials.Count == 0)
            Material = SceneRenderer.Current.SharedMaterial(DefaultShader);
    }

    protected abstract void DrawShape(Shader shader, in DrawContext context);

    protected internal override void OnEnabled() => SceneRenderer.Current.Add(this);

    protected internal override void OnDisabled() => SceneRenderer.Current.Remove(this);
}
