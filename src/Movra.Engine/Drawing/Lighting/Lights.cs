using System.Numerics;
using System.Runtime.CompilerServices;

namespace Movra.Engine.Drawing;

/// <summary>The lights of the scene and its <see cref="RenderSettings"/>.</summary>
public sealed class Lights
{
    private static readonly ShaderProperty s_sun = "sun";
    private static readonly ShaderProperty s_sunColor = "sunColor";
    private static readonly ShaderProperty s_sky = "skyColor";
    private static readonly ShaderProperty s_ground = "groundColor";
    private static readonly ShaderProperty s_fog = "fog";
    private static readonly ShaderProperty s_fogColor = "fogColor";

    private readonly List<Light> _lights = [];

    public static Lights Current => GameHost.Current.Service<Lights>();

    public RenderSettings Settings { get; set; } = new();

    public IReadOnlyList<Light> All => _lights;

    /// <summary>How many times the shadows were drawn: it stands still while the scene does.</summary>
    public int ShadowRedraws => Shadows.Redraws;

    internal ShadowMap Shadows { get; } = new(2048);

    /// <summary>A number that changes with the light on some layers, one bit each.</summary>
    internal long VisualHash(int layers)
    {
        long state = RuntimeHelpers.GetHashCode(Settings);
        foreach (var light in _lights)
            if ((light.CullingMask & layers) != 0)
            {
                var own = HashCode.Combine(light.Transform.Version, light.Color, light.Strength, light.CullingMask,
                    light.CastsShadows);
                state = SceneRenderer.CombineHash(state, own);
            }
        return state;
    }

    /// <summary>Gets ready to draw shadows, which would else be a good part of the first picture's time.</summary>
    public void Prepare() => Shadows.Create();

    internal void Add(Light light) => _lights.Add(light);

    internal void Remove(Light light) => _lights.Remove(light);

    internal Light? Find(int layer)
    {
        Light? found = null;
        foreach (var light in _lights)
            if ((light.CullingMask >> layer & 1) != 0 && (found is null || LayersOf(light) < LayersOf(found)))
                found = light;
        return found;

        static int LayersOf(Light light) => BitOperations.PopCount((uint)light.CullingMask);
    }

    /// <summary>Tells a shader which sun shines on a layer.</summary>
    internal void Apply(Shader shader, int layer)
    {
        var light = Find(layer);
        var (color, strength) = light is null ? (Color.Black, 0) : (light.Color, light.Strength);
        shader.Set(s_sun,
            new Vector4(light is null ? Vector3.UnitY : -light.Transform.Forward,
                light is { CastsShadows: true } ? 1 : 0));
        shader.Set(s_sunColor, new Vector4(color.R, color.G, color.B, 1) * strength);
    }

    /// <summary>Brings the settings to all shaders, and the shadows up to date.</summary>
    internal void BeginFrame(ShaderGlobals globals)
    {
        var s = Settings;
        globals.Set(s_sky, new Vector4(s.Sky.R, s.Sky.G, s.Sky.B, 1));
        globals.Set(s_ground, new Vector4(s.Ground.R, s.Ground.G, s.Ground.B, 1));
        globals.Set(s_fog,
            new Vector4(s.FogStart, 1 / Math.Max(0.01f, s.FogEnd - s.FogStart), s.HasFog ? s.FogDensity : 0, 0));
        globals.Set(s_fogColor, new Vector4(s.FogColor.R, s.FogColor.G, s.FogColor.B, 1));
        foreach (var light in _lights)
        {
            // The suns of little scenes of their own leave the world's shadows alone.
            if (!light.CastsShadows || (light.CullingMask >> Layers.Default & 1) == 0)
                continue;
            Shadows.Refresh(light, Shadows.AreaInView(), globals);
            break;
        }
    }
}
