using System.Collections;

namespace Movra.Engine;

/// <summary>
/// A piece of behaviour on a scene object. Override the hooks that are needed; the loop keeps a list for each and only
/// of the components that override it. Public fields and settable properties can be set from templates and are copied
/// by <see cref="SceneObject.Clone"/>.
/// </summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;
    private bool _awake;

    [NotInTemplate]
    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    [NotInTemplate]
    public override string Name
    {
        get => Object.Name;
        set => Object.Name = value;
    }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            RefreshActive();
        }
    }

    /// <summary>True while the component gets its hooks.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>True once the start hook has run.</summary>
    public bool HasStarted { get; internal set; }

    internal ComponentHooks Hooks { get; private set; }

    /// <summary>Once, when the component is added or its template is made.</summary>
    protected internal virtual void OnCreated()
    {
    }

    /// <summary>Each time the component begins to run.</summary>
    protected internal virtual void OnEnabled()
    {
    }

    /// <summary>Once, before the component's first frame hook.</summary>
    protected internal virtual void OnStarted()
    {
    }

    protected internal virtual void OnFixedStep()
    {
    }

    protected internal virtual void OnFrame()
    {
    }

    /// <summary>Each frame, after all frame hooks and step routines.</summary>
    protected internal virtual void OnLateFrame()
    {
    }

    /// <summary>Each time the component ceases to run, inside the call that stops it.</summary>
    protected internal virtual void OnDisabled()
    {
    }

    /// <summary>Once, at the end, after the disable hook.</summary>
    protected internal virtual void OnDestroyed()
    {
    }

    /// <summary>A child was added, removed, moved, switched or is about to go.</summary>
    protected internal virtual void OnChildrenChanged()
    {
    }

    /// <summary>This object or one above it hangs elsewhere now.</summary>
    protected internal virtual void OnParentChanged()
    {
    }

    protected internal virtual void OnLayerChanged()
    {
    }

    /// <summary>
    /// Runs a step routine on this object; its first step runs inside this call. It may yield a <see cref="Wait"/>,
    /// another routine, an <see cref="IOperation"/>, or anything else to go on in the next frame. It ends when the
    /// object is switched off or destroyed, not when only the component is disabled.
    /// </summary>
    public RoutineHandle StartRoutine(IEnumerator routine) => GameHost.Current.Routines.Start(this, routine);

    public void StopRoutine(RoutineHandle? routine) => routine?.Stop();

    public void StopAllRoutines() => GameHost.Current.Routines.StopAll(this);

    /// <summary>
    /// Calls a <see cref="CallableAttribute">callable</see> method by name; false when there is none of that name.
    /// </summary>
    public bool TryCall(string method, object? argument = null) =>
        CallableMethods.Of(GetType()).TryCall(this, method, argument);

    /// <summary>
    /// Calls a callable method by name after some seconds of game time, unless the object has gone by then.
    /// </summary>
    public void CallLater(string method, float seconds)
    {
        StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.Seconds(seconds);
            TryCall(method);
        }
    }

    internal void Wake()
    {
        if (_awake)
            return;
        _awake = true;
        Hooks = ComponentHooks.Of(GetType());
        GameHost.Current.Guard(this, static c => c.OnCreated());
        RefreshActive();
    }

    internal void RefreshActive()
    {
        if (!_awake)
            return;
        if (!Object.ActiveInHierarchy)
            GameHost.Current.Routines.StopAll(this);
        var run = _enabled && Object.ActiveInHierarchy && !IsDestroyed;
        if (run == IsRunning)
            return;
        IsRunning = run;
        if (run)
        {
            GameHost.Current.AddHooks(this);
            GameHost.Current.Guard(this, static c => c.OnEnabled());
        }
        else
        {
            GameHost.Current.RemoveHooks(this);
            GameHost.Current.Guard(this, static c => c.OnDisabled());
        }
    }

    internal override void DestroyCore()
    {
        if (IsDestroyed)
            return;
        _enabled = false;
        RefreshActive();
        GameHost.Current.Routines.StopAll(this);
        if (_awake)
            GameHost.Current.Guard(this, static c => c.OnDestroyed());
        Object.Detach(this);
        base.DestroyCore();
    }
}
