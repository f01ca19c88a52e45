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

    public static Lights Current => GameHost.Current.GetService<Lights>();

    public RenderSettings Settings { get; set; } = new();

    public IReadOnlyList<Light> All => _lights;

    /// <summary>Number of times the shadows were redrawn. It doesn't increase while nothing moves.</summary>
    public int ShadowRedrawCount => Shadows.RedrawCount;

    internal ShadowMap Shadows { get; } = new(2048);

    /// <summary>Returns a number that changes when the light on any of the given layers (a bit mask) changes.</summary>
    internal long GetVisualHash(int layers)
    {
        long hash = RuntimeHelpers.GetHashCode(Settings);
        foreach (var light in _lights)
            if ((light.CullingMask & layers) != 0)
            {
                var lightHash = HashCode.Combine(light.Transform.Version, light.Color, light.Strength,
                    light.CullingMask, light.CastsShadows);
                hash = SceneRenderer.CombineHash(hash, lightHash);
            }
        return hash;
    }

    /// <summary>Creates the shadow textures in advance, so that they don't delay the first frame.</summary>
    public void Prepare() => Shadows.Create();

    internal void Add(Light light) => _lights.Add(light);

    internal void Remove(Light light) => _lights.Remove(light);

    internal Light? Find(int layer)
    {
        Light? found = null;
        foreach (var light in _lights)
            if ((light.CullingMask >> layer & 1) != 0 && (found is null || CountLayers(light) < CountLayers(found)))
                found = light;
        return found;

        static int CountLayers(Light light) => BitOperations.PopCount((uint)light.CullingMask);
    }

    /// <summary>Passes the light of a layer to a shader.</summary>
    internal void Apply(Shader shader, int layer)
    {
        var light = Find(layer);
        var (color, strength) = light is null ? (Color.Black, 0) : (light.Color, light.Strength);
        shader.Set(s_sun,
            new Vector4(light is null ? Vector3.UnitY : -light.Transform.Forward,
                light is { CastsShadows: true } ? 1 : 0));
        shader.Set(s_sunColor, new Vector4(color.R, color.G, color.B, 1) * strength);
    }

    /// <summary>Passes the settings to all shaders and updates the shadows.</summary>
    internal void BeginFrame(ShaderGlobals globals)
    {
        var settings = Settings;
        globals.Set(s_sky, new Vector4(settings.Sky.R, settings.Sky.G, settings.Sky.B, 1));
        globals.Set(s_ground, new Vector4(settings.Ground.R, settings.Ground.G, settings.Ground.B, 1));
        globals.Set(s_fog,
            new Vector4(settings.FogStart, 1 / Math.Max(0.01f, settings.FogEnd - settings.FogStart), settings.HasFog
                ? settings.FogDensity : 0, 0));
        globals.Set(s_fogColor, new Vector4(settings.FogColor.R, settings.FogColor.G, settings.FogColor.B, 1));
        foreach (var light in _lights)
        {
            // Skips lights that leave out the default layer: they belong to separate small scenes.
            if (!light.CastsShadows || (light.CullingMask >> Layers.Default & 1) == 0)
                continue;
            Shadows.Refresh(light, Shadows.FindArea(), globals);
            break;
        }
    }
}
