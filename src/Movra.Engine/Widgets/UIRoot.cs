using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// The top of the widget tree. It is scaled so that the window shows at least the design size, which is given in units.
/// Its panel fills the window. In world coordinates, the window is always 2 high.
/// </summary>
[TemplateKind("root", typeof(Panel))]
public sealed class UIRoot : Component
{
    internal const float DefaultPixelsPerUnit = 2;

    /// <summary>Texts are drawn for a new window size only after the size has stayed the same for this time.</summary>
    private const float SettleSeconds = 0.15f;

    private int _designWidth = 640;
    private int _designHeight = 1024;
    private double _scaledAt;

    /// <summary>The root that was created last.</summary>
    public static UIRoot? Current => GameHost.Current.GetService<CurrentRoot>().Root;

    /// <summary>The minimum width, in units, that the window shows.</summary>
    public int DesignWidth
    {
        get => _designWidth;
        set
        {
            _designWidth = value;
            FitToWindow();
        }
    }

    public int DesignHeight
    {
        get => _designHeight;
        set
        {
            _designHeight = value;
            FitToWindow();
        }
    }

    /// <summary>The window's size in units.</summary>
    public Vector2 WindowSize { get; private set; }

    /// <summary>The number of the window's pixels per unit.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>
    /// The resolution at which texts are drawn, in pixels per unit. It follows <see cref="PixelsPerUnit"/> once the
    /// window's size has stopped changing.
    /// </summary>
    internal float TextPixelsPerUnit { get; private set; }

    public Panel Panel => Object.GetOrAddComponent<Panel>();

    /// <summary>The camera that draws the widgets: the first orthographic one that sees their layer.</summary>
    public Camera? Camera
    {
        get
        {
            var cameras = SceneRenderer.Current.Cameras;
            for (var i = 0; i < cameras.Count; i++)
                if (cameras[i].IsOrthographic && (cameras[i].CullingMask >> Object.Layer & 1) != 0)
                    return cameras[i];
            return null;
        }
    }

    /// <summary>Raised when <see cref="WindowSize"/> has changed.</summary>
    public event Action? Resized;

    /// <summary>Creates a root, and a camera that draws only the layer "UI".</summary>
    public static UIRoot Create(string name = "Desktop")
    {
        var camera = new SceneObject("UICamera") { Layer = Layers.UI }.AddComponent<Camera>();
        camera.IsOrthographic = true;
        camera.CullingMask = 1 << Layers.UI;
        camera.Clear = CameraClear.Depth;
        camera.Depth = 10;
        camera.Near = -10;
        camera.Far = 10;
        return new SceneObject(name) { Layer = Layers.UI }.AddComponent<UIRoot>();
    }

    protected internal override void OnCreated()
    {
        GameHost.Current.GetService<CurrentRoot>().Root = this;
        _ = PointerEvents.Current;
        GameHost.Current.Application.ScreenResized += FitToWindow;
        FitToWindow();
    }

    protected internal override void OnFrame()
    {
        if (TextPixelsPerUnit == PixelsPerUnit || Time.RealNow - _scaledAt < SettleSeconds)
            return;
        TextPixelsPerUnit = PixelsPerUnit;
        if (GameHost.Current.HasWindow)
            GlyphAtlas.Current.Clear();
    }

    protected internal override void OnDestroyed()
    {
        GameHost.Current.Application.ScreenResized -= FitToWindow;
        if (GameHost.Current.GetService<CurrentRoot>() is var current && ReferenceEquals(current.Root, this))
            current.Root = null;
    }

    private void FitToWindow()
    {
        if (Object is null)
            return;
        var application = GameHost.Current.Application;
        var scale = Math.Min((float)application.ScreenWidth / _designWidth,
            (float)application.ScreenHeight / _designHeight);
        var size = new Vector2(MathF.Round(application.ScreenWidth / scale),
            MathF.Round(application.ScreenHeight / scale));
        Transform.LocalScale = new Vector3(2 * scale / application.ScreenHeight);
        if (WindowSize == Vector2.Zero)
            TextPixelsPerUnit = scale;
        (PixelsPerUnit, _scaledAt) = (scale, Time.RealNow);
        if (size == WindowSize)
            return;
        WindowSize = size;
        Panel.ClipRegion = new Vector4(0, 0, size.X, size.Y);
        foreach (var handler in Delegate.EnumerateInvocationList(Resized))
            SafeCaller.Call(handler, 0, static (h, _) => h());
    }

    private sealed class CurrentRoot
    {
        public UIRoot? Root;
    }
}
