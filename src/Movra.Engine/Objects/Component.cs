using System.Collections;

namespace Movra.Engine;

/// <summary>
/// A piece of behaviour on a scene object. Override only the hooks that you need, because the frame loop skips the
/// others. Templates can set public fields and settable properties, and <see cref="SceneObject.Clone"/> copies them.
/// </summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;
    private bool _isInitialized;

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
            UpdateIsRunning();
        }
    }

    /// <summary>Whether the component is enabled on an active object, so that its hooks are called.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Whether <see cref="OnStarted"/> has been called.</summary>
    public bool HasStarted { get; internal set; }

    internal ComponentHooks Hooks { get; private set; }

    /// <summary>Called once, when the component has been added, cloned or created from a template.</summary>
    protected internal virtual void OnCreated()
    {
    }

    /// <summary>Called each time the component starts running.</summary>
    protected internal virtual void OnEnabled()
    {
    }

    /// <summary>Called once, before the first <see cref="OnFrame"/>.</summary>
    protected internal virtual void OnStarted()
    {
    }

    protected internal virtual void OnFixedStep()
    {
    }

    protected internal virtual void OnFrame()
    {
    }

    /// <summary>Called each frame, after the <see cref="OnFrame"/> hooks and coroutines of all objects.</summary>
    protected internal virtual void OnLateFrame()
    {
    }

    /// <summary>Called each time the component stops running: when it is disabled, deactivated or destroyed.</summary>
    protected internal virtual void OnDisabled()
    {
    }

    /// <summary>Called once, when the component is destroyed, after <see cref="OnDisabled"/>.</summary>
    protected internal virtual void OnDestroyed()
    {
    }

    /// <summary>
    /// Called when a child was added, removed, reordered, activated or deactivated, or is about to be destroyed. Not
    /// called for a child that the constructor of <see cref="SceneObject"/> adds.
    /// </summary>
    protected internal virtual void OnChildrenChanged()
    {
    }

    /// <summary>Called when this object or one of its ancestors has got a new parent.</summary>
    protected internal virtual void OnParentChanged()
    {
    }

    protected internal virtual void OnLayerChanged()
    {
    }

    /// <summary>
    /// Runs a coroutine on this object. Its first step runs before this method returns. The coroutine can yield a <see
    /// cref="Wait"/>, an <see cref="IOperation"/> or another coroutine to wait for it. After any other value, it
    /// continues in the next frame. The coroutine stops when the object is deactivated or destroyed, but not when only
    /// the component is disabled.
    /// </summary>
    public RoutineHandle StartRoutine(IEnumerator routine) => GameHost.Current.Routines.Start(this, routine);

    public void StopRoutine(RoutineHandle? routine) => routine?.Stop();

    public void StopAllRoutines() => GameHost.Current.Routines.StopAll(this);

    /// <summary>
    /// Calls a <see cref="CallableAttribute">callable</see> method by name. Returns false if there is no such
    /// method or the argument has the wrong type.
    /// </summary>
    public bool TryCall(string method, object? argument = null) =>
        CallableMethods.Of(GetType()).TryCall(this, method, argument);

    /// <summary>
    /// Calls a callable method by name after some seconds of game time, unless the object is deactivated or destroyed
    /// first.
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

    internal void FinishCreation()
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        Hooks = ComponentHooks.Of(GetType());
        GameHost.Current.RunHook(this, static c => c.OnCreated());
        UpdateIsRunning();
    }

    internal void UpdateIsRunning()
    {
        if (!_isInitialized)
            return;
        if (!Object.ActiveInHierarchy)
            GameHost.Current.Routines.StopAll(this);
        var shouldRun = _enabled && Object.ActiveInHierarchy && !IsDestroyed;
        if (shouldRun == IsRunning)
            return;
        IsRunning = shouldRun;
        if (shouldRun)
        {
            GameHost.Current.AddHooks(this);
            GameHost.Current.RunHook(this, static c => c.OnEnabled());
        }
        else
        {
            GameHost.Current.RemoveHooks(this);
            GameHost.Current.RunHook(this, static c => c.OnDisabled());
        }
    }

    internal override void DestroyCore()
    {
        if (IsDestroyed)
            return;
        _enabled = false;
        UpdateIsRunning();
        GameHost.Current.Routines.StopAll(this);
        if (_isInitialized)
            GameHost.Current.RunHook(this, static c => c.OnDestroyed());
        Object.Detach(this);
        base.DestroyCore();
    }
}
