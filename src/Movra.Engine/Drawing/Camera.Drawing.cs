namespace Movra.Engine.Drawing;

public sealed partial class Camera
{
    /// <summary>Runs before the camera chooses what it draws.</summary>
    public event Action? Culling;

    /// <summary>Where it draws; null for the window.</summary>
    public RenderTexture? Target { get; set; }

    public CameraClear Clear { get; set; }

    public Color Background { get; set; } = Color.Black;

    /// <summary>
    /// For a little scene far from the world: what stands this near throws shadows from the sun of the camera's layer.
    /// With 0 it sees the world's shadows.
    /// </summary>
    public float ShadowReach { get; set; }

    /// <summary>The size in pixels of what it draws into.</summary>
    public int PixelWidth => Target != null ? Target.Width : GameHost.Current.Application.ScreenWidth;

    public int PixelHeight => Target != null ? Target.Height : GameHost.Current.Application.ScreenHeight;

    /// <summary>What it saw of the things that stand still.</summary>
    internal StaticSceneCache StaticScene { get; } = new();

    internal StaticWidgetCache StaticWidgets { get; } = new();

    internal ShadowMap OwnShadows { get; } = new(512);

    protected internal override void OnEnabled() => SceneRenderer.Current.Add(this);

    protected internal override void OnDisabled()
    {
        SceneRenderer.Current.Remove(this);
        StaticScene.Dispose();
        StaticWidgets.Dispose();
        OwnShadows.Release();
    }

    internal void BeginCulling()
    {
        try
        {
            Culling?.Invoke();
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }
}
