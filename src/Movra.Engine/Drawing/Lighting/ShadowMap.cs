using System.Numerics;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Stores, for each ray of sunlight, the height at which it first hits an object. The values are blurred for soft
/// shadow edges. The map is redrawn only when the light, the area or an object that casts a shadow changes. Otherwise,
/// shadows cost only one texture lookup per pixel.
/// </summary>
/// <remarks>
/// The texture contains e^(-k * height). The average of neighbouring values, multiplied by e^(k * height) for the
/// height of the point being drawn, is the fraction of sunlight that arrives there. Unlike plain depths, these values
/// can be blurred and interpolated.
/// </remarks>
internal sealed class ShadowMap(int size)
{
    private const float MaxReach = 60;
    private const float AreaStep = 20;

    private static readonly ShaderProperty s_matrix = "shadowMatrix";
    private static readonly ShaderProperty s_map = "shadowMap";
    private static readonly ShaderProperty s_height = "shadowHeight";
    private static readonly ShaderProperty s_viewProjection = "viewProjection";

    // Converts clip coordinates (-1 to 1) to texture coordinates (0 to 1).
    private static readonly Matrix4x4 s_clipToTexture = new(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 1, 0, 0.5f, 0.5f, 0, 1);

    private readonly List<MeshRenderer> _casters = [];
    private RenderTexture? _map;
    private RenderTexture? _scratch;
    private Bounds _area;
    private Matrix4x4 _worldToMap;
    private Vector4 _heightParameters;
    private long _hash;

    /// <summary>Number of times the map was redrawn.</summary>
    public int RedrawCount { get; private set; }

    /// <param name="area">Objects outside this area cast no shadow.</param>
    public void Refresh(Light light, in Bounds area, ShaderGlobals globals)
    {
        _area = area;
        var hash = CollectCasters(light);
        if (hash == _hash && _map is { IsCreated: true })
            return;
        _hash = hash;
        Create();
        RedrawCount++;

        var casterBounds = new Bounds();
        foreach (var caster in _casters)
            casterBounds = casterBounds.Include(caster.Bounds.Intersect(_area));
        if (casterBounds.IsEmpty)
            casterBounds = new Bounds(-Vector3.One, Vector3.One);
        var view = Matrix4x4.CreateLookAtLeftHanded(Vector3.Zero, light.Transform.Forward, light.Transform.Up);
        var boundsInView = casterBounds.Transform(view);
        var projection = Matrix4x4.CreateOrthographicOffCenterLeftHanded(
            boundsInView.Min.X - 1, boundsInView.Max.X + 1, boundsInView.Min.Y - 1, boundsInView.Max.Y + 1,
            boundsInView.Min.Z - 1, boundsInView.Max.Z + 1);
        _worldToMap = view * projection * s_clipToTexture;
        // Uses the largest k (see the remarks on the class) that single precision allows, up to 12, which is enough for
        // soft edges.
        _heightParameters = new Vector4(casterBounds.Min.Y, Math.Min(12, 80 / Math.Max(1, casterBounds.Size.Y)), 0, 0);
        Use(globals);
        globals.Set(s_viewProjection, view * projection * SceneRenderer.DepthToDevice);
        DrawCasters();
        Blur.Apply(_map!, _scratch!);
    }

    /// <summary>Allocates the textures on the graphics device.</summary>
    public void Create()
    {
        _map ??= new RenderTexture(size, size, hasDepth: false, PixelFormat.UncompressedR32);
        _scratch ??= new RenderTexture(size, size, hasDepth: false, PixelFormat.UncompressedR32);
        _map.Create();
        _scratch.Create();
    }

    /// <summary>Uses these shadows for everything that is drawn from now on.</summary>
    public void Use(ShaderGlobals globals)
    {
        globals.Set(s_matrix, _worldToMap);
        globals.Set(s_height, _heightParameters);
        globals.Set(s_map, _map);
    }

    public void Release()
    {
        _map?.Release();
        _scratch?.Release();
    }

    /// <summary>
    /// Collects the objects that cast shadows. Returns a hash that changes with these objects, the light and the area.
    /// </summary>
    private long CollectCasters(Light light)
    {
        _casters.Clear();
        var hash = SceneRenderer.CombineHash((long)light.Transform.Version * 31 + light.Id, _area.GetHashCode());
        foreach (var drawable in SceneRenderer.Current.DrawableSpan)
        {
            if (drawable is not MeshRenderer { CastsShadow: true, ShadowMatrix: not null, Mesh: { } mesh } caster
                || (light.CullingMask >> caster.Object.Layer & 1) == 0)
                continue;
            if (caster.Bounds.Intersect(_area).IsEmpty)
                continue;
            _casters.Add(caster);
            hash = SceneRenderer.CombineHash(hash,
                SceneRenderer.CombineHash(caster.Id * 31L + caster.ShadowVersion, mesh.Id * 31L + mesh.Version));
        }
        return hash;
    }

    /// <summary>
    /// Returns the area for which shadows are drawn, around the point that the scene's camera looks at. All shadows are
    /// redrawn when the area moves, so it moves rarely and in long steps. Cameras that draw to a texture are ignored,
    /// because their models are far away from the scene.
    /// </summary>
    public Bounds FindArea()
    {
        var focus = Vector3.Zero;
        var cameras = SceneRenderer.Current.Cameras;
        for (var i = 0; i < cameras.Count; i++)
        {
            var camera = cameras[i];
            if (camera.Target != null || camera.IsOrthographic)
                continue;
            var (eye, forward) = (camera.Transform.Position, camera.Transform.Forward);
            focus = eye + forward * (forward.Y < -0.1f ? Math.Clamp(-eye.Y / forward.Y, 0, MaxReach) : MaxReach / 3);
            break;
        }
        if (!_area.IsEmpty
            && Math.Max(Math.Abs(focus.X - _area.Center.X), Math.Abs(focus.Z - _area.Center.Z)) < MaxReach / 2)
            return _area;
        var center = new Vector3(MathF.Round(focus.X / AreaStep), 0, MathF.Round(focus.Z / AreaStep)) * AreaStep;
        return new Bounds(center - new Vector3(MaxReach, 1000, MaxReach),
            center + new Vector3(MaxReach, 1000, MaxReach));
    }

    private void DrawCasters()
    {
        _map!.Begin();
        Rlgl.ClearColor(255, 255, 255, 255);
        Rlgl.ClearScreenBuffers();
        var shader = Shader.Find("Height");
        shader.Use();
        foreach (var caster in _casters)
        {
            shader.Set(Shader.World, caster.ShadowMatrix!.Value);
            caster.Mesh!.Draw();
        }
        Rlgl.DisableFramebuffer();
    }
}
