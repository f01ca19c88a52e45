using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>
/// Base class of components that draw something with materials. The first material determines the position in the
/// drawing order.
/// </summary>
public abstract class Renderer : Component, IDrawable
{
    private static readonly ShaderProperty s_clipArea = "clipArea";

    private readonly List<Material> _materials = [];
    private Material? _ownMaterial;

    /// <summary>The first material. If other renderers share it, changes affect them too.</summary>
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

    /// <summary>A copy of the first material that only this renderer uses. Created when first needed.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (_ownMaterial is null || !ReferenceEquals(_ownMaterial, Material))
                Material = _ownMaterial = Material is { } shared ? new Material(shared) : new Material(DefaultShader);
            return _ownMaterial;
        }
    }

    /// <summary>All materials. The whole shape is drawn with each of them, one on top of the other.</summary>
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

    /// <summary>The box around the object, in world space.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Returns the box around all visible meshes of an object and its children.</summary>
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

    /// <summary>Name of the shader that is used without a material.</summary>
    protected abstract string DefaultShader { get; }

    public virtual bool IsInView(in DrawContext context) => true;

    /// <summary>
    /// Sorts solid objects from near to far, so that hidden pixels needn't be coloured, and transparent ones from far
    /// to near.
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
            // Removes the clipping area that a panel may have set on this shader.
            shader.Set(s_clipArea, Vector4.Zero);
            DrawShape(shader, context);
        }
    }

    protected void EnsureMaterial()
    {
        if (_materials.Count == 0)
            Material = SceneRenderer.Current.GetSharedMaterial(DefaultShader);
    }

    protected abstract void DrawShape(Shader shader, in DrawContext context);

    protected internal override void OnEnabled() => SceneRenderer.Current.Add(this);

    protected internal override void OnDisabled() => SceneRenderer.Current.Remove(this);
}
