using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>Draws a mesh at its object's position.</summary>
public sealed class MeshRenderer : Renderer
{
    /// <summary>How far an object can move before its shadow disappears.</summary>
    private const float MaxShadowOffset = 0.5f;

    /// <summary>
    /// Position of flat ground in the drawing order. It is larger than the squared distance of anything in view, so
    /// that the ground is drawn last.
    /// </summary>
    private const float GroundOrder = 1e6f;

    /// <summary>
    /// Size of a world unit in pixels below which the mesh with low detail is drawn. A hero is then less than 160
    /// pixels high.
    /// </summary>
    private const float LowDetailBelow = 80;

    /// <summary>
    /// Size of a world unit in pixels below which the mesh with the lowest detail is drawn. A figure is then less than
    /// 36 pixels high.
    /// </summary>
    private const float LowestDetailBelow = 18;

    private Bounds _bounds;
    private int _boundsTransformVersion = -1;
    private int _boundsMeshVersion = -1;
    private int _lastTransformVersion = -1;
    private int _lastMoveFrame;
    private int _requiredRestFrames = 20;

    public Mesh? Mesh { get; set; }

    /// <summary>Name of the shader that is used without a material.</summary>
    public string ShaderName { get; set; } = "Lit";

    /// <summary>
    /// Whether the mesh casts a shadow. Turn this off for small objects that move all the time, because each movement
    /// redraws all shadows.
    /// </summary>
    public bool CastsShadow { get; set; } = true;

    /// <summary>Whether the object always counts as moving; see <see cref="Shapes.Dynamic"/>.</summary>
    public bool IsDynamic { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh == null)
                return new Bounds(Transform.Position, Transform.Position);
            if (_boundsTransformVersion != Transform.Version || _boundsMeshVersion != Mesh.Version)
            {
                (_boundsTransformVersion, _boundsMeshVersion) = (Transform.Version, Mesh.Version);
                _bounds = Mesh.Bounds.Transform(Transform.LocalToWorld);
            }
            return _bounds;
        }
    }

    /// <summary>
    /// Whether the object is at rest, so that it can be part of the cached image of static objects. After a movement,
    /// it has to rest for some time first, and longer each time, because changing that image costs more than drawing
    /// the object.
    /// </summary>
    internal bool IsStatic { get; private set; }

    /// <summary>Whether the object is part of the cached image of static objects.</summary>
    internal bool IsCached { get; private set; }

    /// <summary>
    /// The transformation with which the object casts its shadow: that of its last resting position. Null after the
    /// object has turned or moved far from there, until it rests again.
    /// </summary>
    internal Matrix4x4? ShadowMatrix { get; private set; }

    /// <summary>Increases when the object comes to rest in a different position.</summary>
    internal int ShadowVersion { get; private set; }

    /// <summary>A number that changes whenever the appearance does.</summary>
    internal long VisualHash
    {
        get
        {
            var hash = SceneRenderer.CombineHash(Id * 31L + Transform.Version, Mesh!.Id * 31L + Mesh.Version);
            for (var i = 0; i < Materials.Count; i++)
                hash = SceneRenderer.CombineHash(hash, Materials[i].Id * 31L + Materials[i].VisualVersion);
            return SceneRenderer.CombineHash(hash, Object.Layer);
        }
    }

    public override bool IsInView(in DrawContext context) => Mesh != null && context.CanSee(Bounds);

    /// <summary>
    /// Sorts flat ground after the objects on it, from the highest to the lowest, so that its hidden parts needn't be
    /// coloured.
    /// </summary>
    public override float GetOrder(in DrawContext context) =>
        RenderQueue < 2500 && Bounds is var box && 4 * box.Size.Y < Math.Max(box.Size.X, box.Size.Z)
            ? GroundOrder - 100 * box.Max.Y
            : base.GetOrder(context);

    internal void UpdateStaticState(int frame)
    {
        EnsureMaterial();
        if (IsDynamic)
            return;
        if (_lastTransformVersion != Transform.Version)
        {
            if (IsStatic)
                _requiredRestFrames = Math.Min(_requiredRestFrames * 2, 1200);
            IsStatic = _lastTransformVersion < 0;
            _lastTransformVersion = Transform.Version;
            _lastMoveFrame = frame;
            UpdateShadow();
        }
        else if (!IsStatic && frame - _lastMoveFrame > _requiredRestFrames)
        {
            IsStatic = true;
            UpdateShadow();
        }
        IsCached = IsStatic && Mesh is { MovesInWind: false } && RenderQueue < 2500 && Material is { IsDynamic: false };
    }

    protected override string DefaultShader => ShaderName;

    protected override void DrawShape(Shader shader, in DrawContext context)
    {
        if (Mesh == null)
            return;
        shader.Set(Shader.World, Transform.LocalToWorld);
        var visibleMesh = Mesh.LowDetail == null
            ? Mesh
            : (context.GetPixelsPerUnit(Transform.Position) * Math.Abs(Transform.WorldScale.Y)) switch
            {
                < LowestDetailBelow => (Mesh.LowestDetail ?? Mesh.LowDetail).Value,
                < LowDetailBelow => Mesh.LowDetail.Value,
                _ => Mesh,
            };
        visibleMesh.Draw(fromAbove: shader.Cull == CullKind.Back && !context.Camera.IsOrthographic
            && Transform.InverseTransformPoint(context.Eye).Y > Mesh.Bounds.Max.Y);
    }

    private void UpdateShadow()
    {
        var matrix = Transform.LocalToWorld;
        if (IsStatic && ShadowMatrix != matrix)
            (ShadowMatrix, ShadowVersion) = (matrix, ShadowVersion + 1);
        else if (ShadowMatrix is { } restMatrix
            && (Vector3.Distance(restMatrix.Translation, matrix.Translation) > MaxShadowOffset
                || restMatrix with { Translation = matrix.Translation } != matrix))
            ShadowMatrix = null;
    }
}
