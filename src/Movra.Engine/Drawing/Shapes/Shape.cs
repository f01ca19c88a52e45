using System.Numerics;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// A coloured shape of a model. Templates merge their shapes into as few meshes as they can when they are loaded
/// (<see cref="ModelBaker"/>); one that is added in code draws itself. Shapes stand on their object's place.
/// </summary>
public abstract class Shape : Component
{
    /// <summary>A slip of the keyboard mustn't fill the memory.</summary>
    private const int MaxCopies = 500;

    /// <summary>Width, height and depth.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    public Color Color { get; set; } = Color.White;

    /// <summary>The colour at its top or end.</summary>
    public Color? Tip { get; set; }

    /// <summary>Below a <see cref="Toon"/>: 1 for metal, about 0.3 for hair and leather.</summary>
    public float Gloss { get; set; }

    /// <summary>Below a <see cref="Toon"/>: off for what is painted on, like eyes.</summary>
    public bool Ink { get; set; } = true;

    /// <summary>Once more on the other side of its parent's x.</summary>
    public bool Mirror { get; set; }

    /// <summary>How much it shines by itself, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>The shader by name: what has another one than its neighbours becomes a mesh of its own.</summary>
    public string Shader { get; set; } = "Lit";

    /// <summary>How much darker its foot is than its top.</summary>
    public float Shade { get; set; } = 0.14f;

    /// <summary>Copies along x: how many, and the step between them. They are centred.</summary>
    public Vector2 Row { get; set; }

    /// <summary>Copies on a circle about y, each turned outwards: how many, and its radius.</summary>
    public Vector2 Ring { get; set; }

    /// <summary>It moves by itself, so it can't be part of what stands still.</summary>
    internal virtual bool IsDynamic => false;

    /// <summary>Adds it to a mesh, at a place.</summary>
    internal void AddTo(MeshBuilder builder, in Matrix4x4 place)
    {
        (builder.Color, builder.Glow, builder.Shade, builder.Tip, builder.Gloss) = (Color, Glow, Shade, Tip, Gloss);
        var rows = Math.Clamp((int)Row.X, 1, MaxCopies);
        var rings = Math.Clamp((int)Ring.X, 1, MaxCopies);
        for (var ring = 0; ring < rings; ring++)
            for (var row = 0; row < rows; row++)
            {
                builder.Matrix = Matrix4x4.CreateTranslation((row - (rows - 1) / 2f) * Row.Y, 0, -Ring.Y)
                    * Matrix4x4.CreateRotationY(ring * MathF.Tau / rings) * place;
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
