using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>Draws a mesh where its object stands.</summary>
public sealed class MeshRenderer : Renderer
{
    /// <summary>How far it may hop or shake before its shadow is taken away.</summary>
    private const float ShadowSlack = 0.5f;

    /// <summary>Beyond the squared distance of anything in view.</summary>
    private const float GroundOrder = 1e6f;

    /// <summary>Pixels to a unit below which the plain mesh does: a hero is then less than 160 high.</summary>
    private const float LowDetailBelow = 80;

    /// <summary>Likewise for the tiny mesh: a figure is then less than 36 high.</summary>
    private const float LowestDetailBelow = 18;

    private Bounds _bounds;
    private int _seenPlace = -1;
    private int _seenShape = -1;
    private int _watchedPlace = -1;
    private int _movedAt;
    private int _rest = 20;

    public Mesh? Mesh { get; set; }

    /// <summary>The shader that it is drawn with until it gets a material.</summary>
    public string ShaderName { get; set; } = "Lit";

    /// <summary>
    /// Whether it throws a shadow. Small things that always move had better not: each move draws all shadows anew.
    /// </summary>
    public bool CastsShadow { get; set; } = true;

    /// <summary>It never counts as standing still; see <see cref="Shapes.Dynamic"/>.</summary>
    public bool IsDynamic { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh == null)
                return new Bounds(Transform.Position, Transform.Position);
            if (_seenPlace != Transform.Version || _seenShape != Mesh.Version)
            {
                (_seenPlace, _seenShape) = (Transform.Version, Mesh.Version);
                _bounds = Mesh.Bounds.Transform(Transform.LocalToWorld);
            }
            return _bounds;
        }
    }

    /// <summary>
    /// True while it stands still, and so is part of the kept picture. What has moved must rest for a while,
    /// each time a longer one: taking it in and out again costs more than drawing it.
    /// </summary>
    internal bool IsStatic { get; private set; }

    /// <summary>True when the kept picture holds it.</summary>
    internal bool IsCached { get; private set; }

    /// <summary>
    /// Where it throws its shadow from: where it stands still, or did until it moved a little. Null while it is under
    /// way.
    /// </summary>
    internal Matrix4x4? ShadowPlace { get; private set; }

    /// <summary>Rises when it comes to rest at another place.</summary>
    internal int ShadowVersion { get; private set; }

    /// <summary>A number that changes with its look.</summary>
    internal long VisualHash
    {
        get
        {
            var state = SceneRenderer.CombineHash(Id * 31L + Transform.Version, Mesh!.Id * 31L + Mesh.Version);
            for (var i = 0; i < Materials.Count; i++)
                state = SceneRenderer.CombineHash(state, Materials[i].Id * 31L + Materials[i].VisualHash);
            return SceneRenderer.CombineHash(state, Object.Layer);
        }
    }

    public override bool IsSeen(in DrawContext context) => Mesh != null && context.Sees(Bounds);

    /// <summary>
    /// Flat grounds come after what stands on them, the highest first: what is hidden of them is never coloured.
    /// </summary>
    public override float GetOrder(in DrawContext context) =>
        RenderQueue < 2500 && Bounds is var box && 4 * box.Size.Y < Math.Max(box.Size.X, box.Size.Z)
            ? GroundOrder - 100 * box.Max.Y
            : base.GetOrder(context);

    internal void Watch(int frame)
    {
        EnsureMaterial();
        if (IsDynamic)
            return;
        if (_watchedPlace != Transform.Version)
        {
            if (IsStatic)
                _rest = Math.Min(_rest * 2, 1200);
            IsStatic = _watchedPlace < 0;
            _watchedPlace = Transform.Version;
            _movedAt = frame;
            PlaceShadow();
        }
        else if (!IsStatic && frame - _movedAt > _rest)
        {
            IsStatic = true;
            PlaceShadow();
        }
        IsCached = IsStatic && Mesh is { MovesInWind: false } && RenderQueue < 2500 && Material is { IsDynamic: false };
    }

    protected override string DefaultShader => ShaderName;

    protected override void DrawShape(Shader shader, in DrawContext context)
    {
        if (Mesh == null)
            return;
        shader.Set(Shader.World, Transform.LocalToWorld);
        var shown = Mesh.LowDetail == null
            ? Mesh
            : (context.PixelsPerUnit(Transform.Position) * Math.Abs(Transform.WorldScale.Y)) switch
            {
                < LowestDetailBelow => (Mesh.LowestDetail ?? Mesh.LowDetail).Value,
                < LowDetailBelow => Mesh.LowDetail.Value,
                _ => Mesh,
            };
        shown.Draw(fromAbove: shader.Cull == CullKind.Back && !context.Camera.IsOrthographic
            && Transform.InverseTransformPoint(context.Eye).Y > Mesh.Bounds.Max.Y);
    }

    private void PlaceShadow()
    {
        var now = Transform.LocalToWorld;
        if (IsStatic && ShadowPlace != now)
            (ShadowPlace, ShadowVersion) = (now, ShadowVersion + 1);
        else if (ShadowPlace is { } rest
            && (Vector3.Distance(rest.Translation, now.Translation) > ShadowSlack
                || rest with { Translation = now.Translation } != now))
            ShadowPlace = null;
    }
}
