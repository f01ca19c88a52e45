using System.Numerics;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Base class of the coloured shapes of a model. When a template is loaded, <see cref="ModelBaker"/> merges its shapes
/// into as few meshes as possible. A shape added by code has its own mesh. The bottom of most shapes is at their
/// object's position.
/// </summary>
public abstract class Shape : Component
{
    /// <summary>
    /// Maximum number of copies in a row or ring, so that a typing error in a template can't fill the memory.
    /// </summary>
    private const int MaxCopies = 500;

    /// <summary>Width, height and depth.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    public Color Color { get; set; } = Color.White;

    /// <summary>
    /// The colour at the top or end of the shape, towards which <see cref="Color"/> gradually changes. Null for a
    /// single colour.
    /// </summary>
    public Color? Tip { get; set; }

    /// <summary>
    /// How shiny a character's shape is: 1 for metal, about 0.3 for hair and leather. Only has an effect if the object
    /// or an ancestor has a <see cref="Toon"/> component.
    /// </summary>
    public float Gloss { get; set; }

    /// <summary>
    /// Whether a character's shape has an outline. Turn it off for details such as eyes. Only has an effect if the
    /// object or an ancestor has a <see cref="Toon"/> component.
    /// </summary>
    public bool Ink { get; set; } = true;

    /// <summary>
    /// Whether a shape in a template also gets a copy that is mirrored to the other side of the parent (x becomes -x).
    /// Ignored for shapes added by code.
    /// </summary>
    public bool Mirror { get; set; }

    /// <summary>How much the shape glows, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>Name of the shader. Shapes with different shaders become separate meshes.</summary>
    public string Shader { get; set; } = "Lit";

    /// <summary>How much darker the bottom of the shape is than its top, from 0 to 1.</summary>
    public float Shade { get; set; } = 0.14f;

    /// <summary>
    /// Number and distance of copies in a row along x. The middle of the row is at the object's position.
    /// </summary>
    public Vector2 Row { get; set; }

    /// <summary>Number of copies in a circle around the y axis, and its radius. Each copy faces outwards.</summary>
    public Vector2 Ring { get; set; }

    /// <summary>
    /// Whether the shape moves by itself, so that it can't be part of the cached image of static objects.
    /// </summary>
    internal virtual bool IsDynamic => false;

    /// <summary>Adds the shape, with its copies in the row and the ring, to a mesh at the given position.</summary>
    internal void AddTo(MeshBuilder builder, in Matrix4x4 matrix)
    {
        (builder.Color, builder.Glow, builder.Shade, builder.Tip, builder.Gloss) = (Color, Glow, Shade, Tip, Gloss);
        var rowCopies = Math.Clamp((int)Row.X, 1, MaxCopies);
        var ringCopies = Math.Clamp((int)Ring.X, 1, MaxCopies);
        for (var ring = 0; ring < ringCopies; ring++)
            for (var row = 0; row < rowCopies; row++)
            {
                builder.Matrix = Matrix4x4.CreateTranslation((row - (rowCopies - 1) / 2f) * Row.Y, 0, -Ring.Y)
                    * Matrix4x4.CreateRotationY(ring * MathF.Tau / ringCopies) * matrix;
                Build(builder);
            }
    }

    protected internal override void OnCreated()
    {
        var builder = new MeshBuilder();
        AddTo(builder, Matrix4x4.Identity);
        var renderer = Object.GetOrAddComponent<MeshRenderer>();
        (renderer.Mesh, renderer.ShaderName) = (builder.ToMesh(), Shader);
    }

    protected abstract void Build(MeshBuilder builder);
}
