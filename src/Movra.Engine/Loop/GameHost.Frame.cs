using Movra.Engine.Drawing;

namespace Movra.Engine;

public sealed partial class GameHost
{
    private readonly HookList _fixedSteps = new();
    private readonly HookList _frames = new();
    private readonly HookList _lateFrames = new();
    private readonly List<Component> _starting = [];

    /// <summary>Runs with the frame's input before anything else in it.</summary>
    public event Action? FrameBegan;

    /// <summary>Runs in each fixed step after the components: physics.</summary>
    public event Action? FixedStepped;

    /// <summary>Runs each frame between the step routines and the late hooks: tweens.</summary>
    public event Action? FrameAdvanced;

    /// <summary>Runs after the late hooks and before the cameras draw: layout.</summary>
    public event Action? Drawing;

    /// <summary>
    /// One frame: queued calls and input, fixed steps, start hooks, frame hooks, step routines, tweens, late hooks,
    /// drawing, end-of-frame work and destroying.
    /// </summary>
    /// <param name="isSeen">False for one between two pictures: it draws nothing, and what waits for a frame's end goes
    /// on waiting.</param>
    public void RunFrame(float realSeconds, bool isSeen = true)
    {
        Clock.Advance(realSeconds);
        MainThread.Drain();
        Scenes.Advance();
        FrameBegan?.Invoke();
        while (Clock.TakeFixedStep())
            FixedStep();
        StartNew();
        _frames.Run(static c => c.OnFrame());
        Routines.Run(WaitPhase.Frame);
        FrameAdvanced?.Invoke();
        StartNew();
        _lateFrames.Run(static c => c.OnLateFrame());
        Drawing?.Invoke();
        if (HasWindow && isSeen)
            Service<SceneRenderer>().DrawFrame();
        if (isSeen)
            Routines.Run(WaitPhase.EndOfFrame);
        DestroyDue();
    }

    /// <summary>Runs frames of equal length until some time has passed.</summary>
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
            LeaveStarting(component);
        if (hooks.FixedStep)
            _fixedSteps.Remove(component);
        if (hooks.Frame)
            _frames.Remove(component);
        if (hooks.LateFrame)
            _lateFrames.Remove(component);
    }

    /// <summary>Who leaves has mostly come last.</summary>
    private void LeaveStarting(Component component)
    {
        var at = _starting.Count - 1;
        while (at >= 0 && !ReferenceEquals(_starting[at], component))
            at--;
        if (at >= 0)
            _starting.RemoveAt(at);
    }

    private void FixedStep()
    {
        Clock.InFixedStep = true;
        StartNew();
        _fixedSteps.Run(static c => c.OnFixedStep());
        FixedStepped?.Invoke();
        Routines.Run(WaitPhase.FixedStep);
        Clock.InFixedStep = false;
    }

    /// <summary>Start hooks may switch on further components; those start in the same go.</summary>
    private void StartNew()
    {
        while (_starting.Count > 0)
        {
            var component = _starting[0];
            _starting.RemoveAt(0);
            component.HasStarted = true;
            Guard(component, static c => c.OnStarted());
        }
    }
}
