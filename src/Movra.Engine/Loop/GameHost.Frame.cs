using Movra.Engine.Drawing;

namespace Movra.Engine;

public sealed partial class GameHost
{
    private readonly HookList _fixedSteps = new();
    private readonly HookList _frames = new();
    private readonly HookList _lateFrames = new();
    private readonly List<Component> _unstarted = [];

    /// <summary>Raised in each frame before the fixed steps. Used for input.</summary>
    public event Action? FrameBegan;

    /// <summary>Raised in each fixed step, after <see cref="Component.OnFixedStep"/>. Used for physics.</summary>
    public event Action? FixedStepped;

    /// <summary>
    /// Raised in each frame, after the coroutines and before <see cref="Component.OnLateFrame"/>. Used for tweens.
    /// </summary>
    public event Action? FrameAdvanced;

    /// <summary>
    /// Raised after <see cref="Component.OnLateFrame"/> and before the cameras draw. Used for layout.
    /// </summary>
    public event Action? Drawing;

    /// <summary>
    /// Runs one frame in this order: calls from other threads, loaded scenes, input, fixed steps, <see
    /// cref="Component.OnStarted"/> of new components, <see cref="Component.OnFrame"/>, coroutines, tweens, <see
    /// cref="Component.OnLateFrame"/>, layout, drawing, coroutines that wait for the end of the frame, destruction of
    /// objects.
    /// </summary>
    /// <param name="isDrawn">False for an additional frame that isn't drawn. Coroutines that wait for the end of the
    /// frame then continue after the next drawn frame.</param>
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
            GetService<SceneRenderer>().DrawFrame();
        if (isDrawn)
            Routines.Run(WaitPhase.EndOfFrame);
        DestroyDueObjects();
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
            _unstarted.Add(component);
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
            RemoveUnstarted(component);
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
    private void RemoveUnstarted(Component component)
    {
        var index = _unstarted.Count - 1;
        while (index >= 0 && !ReferenceEquals(_unstarted[index], component))
            index--;
        if (index >= 0)
            _unstarted.RemoveAt(index);
    }

    private void FixedStep()
    {
        Clock.IsInFixedStep = true;
        StartNewComponents();
        _fixedSteps.Run(static c => c.OnFixedStep());
        FixedStepped?.Invoke();
        Routines.Run(WaitPhase.FixedStep);
        Clock.IsInFixedStep = false;
    }

    /// <summary>
    /// Calls <see cref="Component.OnStarted"/> on new components. If this enables further components, these start too.
    /// </summary>
    private void StartNewComponents()
    {
        while (_unstarted.Count > 0)
        {
            var component = _unstarted[0];
            _unstarted.RemoveAt(0);
            component.HasStarted = true;
            RunHook(component, static c => c.OnStarted());
        }
    }
}
