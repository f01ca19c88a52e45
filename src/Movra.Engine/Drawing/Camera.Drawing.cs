namespace Movra.Engine.Drawing;

public sealed partial class Camera
{
    /// <summary>Raised before the camera determines which objects it draws.</summary>
    public event Action? Culling;

    /// <summary>The texture that the camera draws to; null for the window.</summary>
    public RenderTexture? Target { get; set; }

    public CameraClear Clear { get; set; }

    public Color Background { get; set; } = Color.Black;

    /// <summary>
    /// If above 0, the camera has a shadow map of its own, for a small separate scene. Only objects up to this distance
    /// from the camera cast shadows there. If 0, the camera uses the shadows of the main scene.
    /// </summary>
    public float ShadowReach { get; set; }

    /// <summary>Width in pixels of the window or texture that the camera draws to.</summary>
    public int PixelWidth => Target != null ? Target.Width : GameHost.Current.Application.ScreenWidth;

    public int PixelHeight => Target != null ? Target.Height : GameHost.Current.Application.ScreenHeight;

    /// <summary>The cached image of objects that don't move.</summary>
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

    internal void RaiseCulling()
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
