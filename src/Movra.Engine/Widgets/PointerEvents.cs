using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

/// <summary>
/// Dispatches pointer events to the object under the pointer. Widgets come first, from front to back, then the objects
/// of the scene that <see cref="ScenePicker"/> finds. The events of this class are raised before the object's own
/// handlers run.
/// </summary>
public sealed partial class PointerEvents
{
    private const float LongPressSeconds = 0.6f;
    private const float DoubleClickSeconds = 0.35f;

    /// <summary>
    /// Within this time after a press, a button whose click costs something ignores another press at the same position.
    /// </summary>
    private const float PurchaseGuardSeconds = 0.5f;

    private readonly PointerTouch _pointer = new();
    private readonly List<PointerTouch> _touches = [];
    private bool _enabled = true;

    public PointerEvents()
    {
        // Creates the input state first, so that it reads each frame's input before this class uses it.
        _ = InputState.Current;
        GameHost.Current.FrameBegan += BeginFrame;
    }

    public static PointerEvents Current => GameHost.Current.GetService<PointerEvents>();

    /// <summary>Whether objects receive any input. Disabling it cancels the current press.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            if (value)
                _lastPressTime = Time.RealNow;
            else
                Cancel();
            _enabled = value;
        }
    }

    /// <summary>The number of pixels that the pointer may move before a press becomes a drag.</summary>
    public float DragThreshold { get; set; } = 15;

    /// <summary>A release within this number of pixels from the press counts as a click.</summary>
    public float ClickThreshold { get; set; } = 15;

    /// <summary>The state of the mouse pointer.</summary>
    public PointerTouch Pointer => _pointer;

    /// <summary>
    /// Whether the mouse button is down, even if the press was cancelled because the input was disabled.
    /// </summary>
    public bool IsButtonDown { get; private set; }

    /// <summary>The mouse pointer and the fingers that are pressed now.</summary>
    public IReadOnlyList<PointerTouch> Touches => _touches;

    /// <summary>The object that was pressed or clicked last; tooltips open beside it.</summary>
    public SceneObject? LastTouched { get; private set; }

    /// <summary>
    /// The object that receives events if nothing touchable is under the pointer, and also drags and wheel turns that
    /// no other object handles. Usually the scene's camera.
    /// </summary>
    public SceneObject? Fallback { get; set; }

    /// <summary>Finds the first object of the scene that a camera's ray hits.</summary>
    public ScenePicker? ScenePicker { get; set; }

    public event Action<SceneObject?>? Clicked;

    /// <summary>Raised with true on the press and with false on the release.</summary>
    public event Action<SceneObject?, bool>? Pressed;

    public event Action<SceneObject?>? DragStarted;

    public event Action<SceneObject?, Vector2>? Dragged;

    public event Action<SceneObject?>? DragEnded;

    public event Action<SceneObject?, Vector2>? Scrolled;

    /// <summary>
    /// Returns the frontmost touchable object at a pixel, counted from the window's lower left corner. If the object is
    /// in an inert panel, the panel's object is returned instead.
    /// </summary>
    public SceneObject? Pick(Vector2 pixel, out Vector3 point)
    {
        var cameras = SceneRenderer.Current.Cameras;
        var panels = PanelList.Current.Panels;
        for (var c = cameras.Count - 1; c >= 0; c--)
        {
            if (cameras[c].Target != null)
                continue;
            var mask = cameras[c].CullingMask;
            var ray = cameras[c].ScreenPointToRay(pixel);
            for (var p = panels.Count - 1; p >= 0; p--)
                if ((mask >> panels[p].Object.Layer & 1) != 0 && PickIn(panels[p], ray, out point) is { } found)
                    return FindInertPanel(found) ?? found;
            if (ScenePicker?.Invoke(cameras[c], ray, out point) is { } inScene)
                return inScene;
        }
        point = default;
        return null;
    }

    /// <summary>Finds the point of an object's plane that lies under the pointer, in the object's space.</summary>
    public bool TryProject(SceneObject o, out Vector2 point)
    {
        point = default;
        if (CameraOf(o) is not { } camera)
            return false;
        var ray = camera.ScreenPointToRay(_pointer.Position);
        var toLocal = o.Transform.WorldToLocal;
        var origin = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        if (direction.Z == 0)
            return false;
        var local = origin - direction * (origin.Z / direction.Z);
        point = new Vector2(local.X, local.Y);
        return true;
    }

    /// <summary>Returns the frontmost camera that shows an object in the window.</summary>
    public static Camera? CameraOf(SceneObject o)
    {
        var cameras = SceneRenderer.Current.Cameras;
        for (var c = cameras.Count - 1; c >= 0; c--)
            if (cameras[c].Target == null && (cameras[c].CullingMask >> o.Layer & 1) != 0)
                return cameras[c];
        return null;
    }

    private static SceneObject? FindInertPanel(SceneObject touched)
    {
        for (var o = touched; o is not null; o = o.Parent)
            if (o.GetComponent<Panel>() is { IsInert: true })
                return o;
        return null;
    }

    private static SceneObject? PickIn(Panel panel, in Ray ray, out Vector3 point)
    {
        var areas = panel.TouchAreas;
        for (var i = areas.Count - 1; i >= 0; i--)
            if (!areas[i].IsDestroyed && areas[i].TryHit(ray, out point) && panel.ShowsPoint(point))
                return areas[i].Object;
        point = default;
        return null;
    }
}
