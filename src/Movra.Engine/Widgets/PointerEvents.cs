using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

/// <summary>
/// Sends what the pointer does to the objects under it: widgets first, from the front to the back, then what
/// <see cref="ScenePicker"/> finds in the scene. Handlers for all objects run before the object's own. The mouse counts
/// as one touch.
/// </summary>
public sealed partial class PointerEvents
{
    private const float LongPressSeconds = 0.6f;
    private const float DoubleClickSeconds = 0.35f;

    /// <summary>Who presses the same place again as soon as this hasn't looked at what it has become.</summary>
    private const float HastySeconds = 0.5f;

    private readonly PointerTouch _pointer = new();
    private readonly List<PointerTouch> _touches = [];
    private bool _enabled = true;

    public PointerEvents()
    {
        // Made first, so that it has read the frame's input before it is looked at.
        _ = InputState.Current;
        GameHost.Current.FrameBegan += BeginFrame;
    }

    public static PointerEvents Current => GameHost.Current.Service<PointerEvents>();

    /// <summary>Off: nothing reaches any object, and what is pressed is let go.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            if (value)
                _lastTime = Time.RealNow;
            else
                Cancel();
            _enabled = value;
        }
    }

    /// <summary>Pixels that the pointer may move before a press becomes a drag.</summary>
    public float DragThreshold { get; set; } = 15;

    /// <summary>Pixels that the pointer may move before a release is no click any more.</summary>
    public float ClickThreshold { get; set; } = 15;

    /// <summary>The pointer whose event is being handled, or that was last.</summary>
    public PointerTouch Touch => _pointer;

    /// <summary>
    /// The button is down, also when what it pressed has been let go because the input was switched off.
    /// </summary>
    public bool IsHeld { get; private set; }

    /// <summary>What is held down now.</summary>
    public IReadOnlyList<PointerTouch> Touches => _touches;

    /// <summary>The object that was touched last, for hints that open beside it.</summary>
    public SceneObject? LastTouched { get; private set; }

    /// <summary>
    /// Gets what happens where nothing can be touched, and what nobody takes: usually the scene's camera.
    /// </summary>
    public SceneObject? Fallback { get; set; }

    /// <summary>The object of the scene that a camera's ray meets first, with the point.</summary>
    public ScenePicker? ScenePicker { get; set; }

    public event Action<SceneObject?>? Clicked;

    /// <summary>True on the press, false on the release.</summary>
    public event Action<SceneObject?, bool>? Pressed;

    public event Action<SceneObject?>? DragStarted;

    public event Action<SceneObject?, Vector2>? Dragged;

    public event Action<SceneObject?>? DragEnded;

    public event Action<SceneObject?, Vector2>? Scrolled;

    /// <summary>The topmost touchable object at a pixel, counted from the lower left corner.</summary>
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
                    return InertPanelOf(found) ?? found;
            if (ScenePicker?.Invoke(cameras[c], ray, out point) is { } inScene)
                return inScene;
        }
        point = default;
        return null;
    }

    /// <summary>The pointer's place on an object's plane, in the object's space.</summary>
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

    /// <summary>The frontmost camera that shows an object in the window.</summary>
    public static Camera? CameraOf(SceneObject o)
    {
        var cameras = SceneRenderer.Current.Cameras;
        for (var c = cameras.Count - 1; c >= 0; c--)
            if (cameras[c].Target == null && (cameras[c].CullingMask >> o.Layer & 1) != 0)
                return cameras[c];
        return null;
    }

    private static SceneObject? InertPanelOf(SceneObject touched)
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
            if (!areas[i].IsDestroyed && areas[i].TryHit(ray, out point) && panel.Shows(point))
                return areas[i].Object;
        point = default;
        return null;
    }
}
