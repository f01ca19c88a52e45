using System.Numerics;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// How high the things are that the sun sees, blurred for soft edges. It is drawn anew only when something that casts a
/// shadow has come, gone or moved, so a scene that stands still has its shadows for the price of one look-up.
/// </summary>
/// <remarks>
/// It holds e^(-k * height). The average of a neighbourhood, times e^(k * own height), is the share of the sun that
/// gets through: that can be blurred and blended, which plain depths can't.
/// </remarks>
internal sealed class ShadowMap(int size)
{
    private const float Reach = 60;
    private const float Step = 20;

    private static readonly ShaderProperty s_matrix = "shadowMatrix";
    private static readonly ShaderProperty s_map = "shadowMap";
    private static readonly ShaderProperty s_height = "shadowHeight";
    private static readonly ShaderProperty s_viewProjection = "viewProjection";

    // From the light's view to its picture: x and y from 0 to 1.
    private static readonly Matrix4x4 s_toPicture = new(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 1, 0, 0.5f, 0.5f, 0, 1);

    private readonly List<MeshRenderer> _casters = [];
    private RenderTexture? _drawn;
    private RenderTexture? _scratch;
    private Bounds _area;
    private Matrix4x4 _toMap;
    private Vector4 _height;
    private long _state;

    /// <summary>How many times it was drawn.</summary>
    public int Redraws { get; private set; }

    /// <param name="area">What stands outside throws no shadow.</param>
    public void Refresh(Light light, in Bounds area, ShaderGlobals globals)
    {
        _area = area;
        var state = Collect(light);
        if (state == _state && _drawn is { IsCreated: true })
            return;
        _state = state;
        Create();
        Redraws++;

        var all = new Bounds();
        foreach (var caster in _casters)
            all = all.Include(caster.Bounds.Intersect(_area));
        if (all.IsEmpty)
            all = new Bounds(-Vector3.One, Vector3.One);
        var view = Matrix4x4.CreateLookAtLeftHanded(Vector3.Zero, light.Transform.Forward, light.Transform.Up);
        var seen = all.Transform(view);
        var projection = Matrix4x4.CreateOrthographicOffCenterLeftHanded(
            seen.Min.X - 1, seen.Max.X + 1, seen.Min.Y - 1, seen.Max.Y + 1, seen.Min.Z - 1, seen.Max.Z + 1);
        _toMap = view * projection * s_toPicture;
        // As steep as single precision allows, but no steeper than soft edges need.
        _height = new Vector4(all.Min.Y, Math.Min(12, 80 / Math.Max(1, all.Size.Y)), 0, 0);
        Use(globals);
        globals.Set(s_viewProjection, view * projection * SceneRenderer.ToDevice);
        DrawCasters();
        Blur.Apply(_drawn!, _scratch!);
    }

    /// <summary>Takes the memory that it needs on the device.</summary>
    public void Create()
    {
        _drawn ??= new RenderTexture(size, size, hasDepth: false, PixelFormat.UncompressedR32);
        _scratch ??= new RenderTexture(size, size, hasDepth: false, PixelFormat.UncompressedR32);
        _drawn.Create();
        _scratch.Create();
    }

    /// <summary>Makes these the shadows of what is drawn from now on.</summary>
    public void Use(ShaderGlobals globals)
    {
        globals.Set(s_matrix, _toMap);
        globals.Set(s_height, _height);
        globals.Set(s_map, _drawn);
    }

    public void Release()
    {
        _drawn?.Release();
        _scratch?.Release();
    }

    /// <summary>Finds what casts shadows, and a number that changes with any of it.</summary>
    private long Collect(Light light)
    {
        _casters.Clear();
        var state = SceneRenderer.CombineHash((long)light.Transform.Version * 31 + light.Id, _area.GetHashCode());
        foreach (var drawable in SceneRenderer.Current.Drawables)
        {
            if (drawable is not MeshRenderer { CastsShadow: true, ShadowPlace: not null, Mesh: { } mesh } caster
                || (light.CullingMask >> caster.Object.Layer & 1) == 0)
                continue;
            if (caster.Bounds.Intersect(_area).IsEmpty)
                continue;
            _casters.Add(caster);
            state = SceneRenderer.CombineHash(state,
                SceneRenderer.CombineHash(caster.Id * 31L + caster.ShadowVersion, mesh.Id * 31L + mesh.Version));
        }
        return state;
    }

    /// <summary>
    /// Where shadows are worth drawing: around what the scene's camera looks at. It moves in long steps and only when
    /// it has to, as all shadows are drawn anew then. Models on stages of their own stand far away and must not stretch
    /// it.
    /// </summary>
    public Bounds AreaInView()
    {
        var focus = Vector3.Zero;
        var cameras = SceneRenderer.Current.Cameras;
        for (var i = 0; i < cameras.Count; i++)
        {
            var camera = cameras[i];
            if (camera.Target != null || camera.IsOrthographic)
                continue;
            var (eye, forward) = (camera.Transform.Position, camera.Transform.Forward);
            focus = eye + forward * (forward.Y < -0.1f ? Math.Clamp(-eye.Y / forward.Y, 0, Reach) : Reach / 3);
            break;
        }
        if (!_area.IsEmpty
            && Math.Max(Math.Abs(focus.X - _area.Center.X), Math.Abs(focus.Z - _area.Center.Z)) < Reach / 2)
            return _area;
        var center = new Vector3(MathF.Round(focus.X / Step), 0, MathF.Round(focus.Z / Step)) * Step;
        return new Bounds(center - new Vector3(Reach, 1000, Reach), center + new Vector3(Reach, 1000, Reach));
    }

    private void DrawCasters()
    {
        _drawn!.Begin();
        Rlgl.ClearColor(255, 255, 255, 255);
        Rlgl.ClearScreenBuffers();
        var shader = Shader.Find("Height");
        shader.Use();
        foreach (var caster in _casters)
        {
            shader.Set(Shader.World, caster.ShadowPlace!.Value);
            caster.Mesh!.Draw();
        }
        Rlgl.DisableFramebuffer();
    }
}
