using Movra.Engine.Drawing;

namespace Movra.Engine;

public sealed partial class GameHost
{
    private readonly HookList _fixedSteps = new();
    private readonly HookList _frames = new();
    private readonly HookList _lateFrames = new();
    private readonly List<Component> _starting = [];

    /// <summary>Raised at the start of each frame, before any component runs. Used for input.</summary>
    public event Action? FrameBegan;

    /// <summary>Raised in each fixed step, after the components. Used for physics.</summary>
    public event Action? FixedStepped;

    /// <summary>
    /// Raised in each frame, after the step routines and before <see cref="Component.OnLateFrame"/>. Used for tweens.
    /// </summary>
    public event Action? FrameAdvanced;

    /// <summary>
    /// Raised after <see cref="Component.OnLateFrame"/> and before the cameras draw. Used for layout.
    /// </summary>
    public event Action? Drawing;

    /// <summary>
    /// Runs one frame in this order: queued calls, input, fixed steps, <see cref="Component.OnStarted"/> of new
    /// components, <see cref="Component.OnFrame"/>, step routines, tweens, <see cref="Component.OnLateFrame"/>,
    /// drawing, end-of-frame work, destroying.
    /// </summary>
    /// <param name="isDrawn">False for an additional frame between two drawn ones. Nothing is drawn then, and
    /// end-of-frame work is postponed.</param>
    public void RunFrame(float realSeconds, bool isDrawn = true)
    {
        Clock.Advance(realSeconds);
        MainThread.Drain();
        Scenes.EnterLoaded();
        FrameBegan?.Invoke();
        while (Clock.TryTakeFixedStep())
            FixedStep();
        StartNewComponents();
        _frames.Run(static c => c.OnFrame());
        Routines.Run(WaitPhase.Frame);
        FrameAdvanced?.Invoke();
        StartNewComponents();
        _lateFrames.Run(static c => c.OnLateFrame());
        Drawing?.Invoke();
        if (HasWindow && isDrawn)
            Service<SceneRenderer>().DrawFrame();
        if (isDrawn)
            Routines.Run(WaitPhase.EndOfFrame);
        DestroyDue();
    }

    /// <summary>Runs frames of equal length until the given time has passed.</summary>
    public void Run(float seconds, float frameSeconds = 1 / 60f)
    {
        var frames = (int)MathF.Round(seconds / frameSeconds);
        for (var i = 0; i < frames; i++)
            RunFrame(frameSeconds);
    }

    internal void AddHooks(Component component)
    {
        var hooks = component.Hooks;
        if (!component.HasStarted)
            _starting.Add(component);
        if (hooks.FixedStep)
            _fixedSteps.Add(component);
        if (hooks.Frame)
            _frames.Add(component);
        if (hooks.LateFrame)
            _lateFrames.Add(component);
    }

    internal void RemoveHooks(Component component)
    {
        var hooks = component.Hooks;
        if (!component.HasStarted)
            RemoveStarting(component);
        if (hooks.FixedStep)
            _fixedSteps.Remove(component);
        if (hooks.Frame)
            _frames.Remove(component);
        if (hooks.LateFrame)
            _lateFrames.Remove(component);
    }

    /// <summary>
    /// Removes a component that hasn't started yet. Searches from the end, because the component was usually added
    /// recently.
    /// </summary>
    private void RemoveStarting(Component component)
    {
        var index = _starting.Count - 1;
        while (index >= 0 && !ReferenceEquals(_starting[index], component))
            index--;
        if (index >= 0)
            _starting.RemoveAt(index);
    }

    private void FixedStep()
    {
        Clock.InFixedStep = true;
        StartNewComponents();
        _fixedSteps.Run(static c => c.OnFixedStep());
        FixedStepped?.Invoke();
        Routines.Run(WaitPhase.FixedStep);
        Clock.InFixedStep = false;
    }

    /// <summary>
    /// Calls <see cref="Component.OnStarted"/> on new components. If this enables further components, these start too.
    /// </summary>
    private void StartNewComponents()
    {
        while (_starting.Count > 0)
        {
            var component = _starting[0];
            _starting.RemoveAt(0);
            component.HasStarted = true;
            RunHook(component, static c => c.OnStarted());
        }
    }
}
