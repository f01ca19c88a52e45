/*
 * Checks the order in which a frame calls component hooks and resumes routines, and how it copes
 * with hooks that throw and components that are disabled midway. Recorder components write a word
 * per hook into one static list, which the tests compare after running frames. Since all recorders
 * share the list, tests clear it once the start-up calls are no longer of interest.
 */
using System.Collections;

namespace Movra.Engine.Tests.Loop;

public sealed class HookOrderTests : HostTest
{
    /// <summary>
    /// Static so that each recorder can reach it. It needs no lock between tests because xUnit runs
    /// the tests of one class one after another.
    /// </summary>
    private static readonly List<string> s_calls = [];

    public HookOrderTests() => s_calls.Clear();

    [Fact]
    public void A_frame_runs_its_hooks_in_order()
    {
        var sceneObject = new SceneObject("o");
        sceneObject.AddComponent<Recorder>();
        Host.RunFrame(0.02f);
        // The word "routine" is missing because the routine started in OnStarted waits for the
        // next frame at its first yield.
        Assert.Equal(["created", "enabled", "started", "fixed", "frame", "late"], s_calls);
        s_calls.Clear();
        Host.RunFrame(0.02f);
        Assert.Equal(["fixed", "frame", "routine", "late", "end"], s_calls);

        s_calls.Clear();
        sceneObject.SetActive(false);
        Host.RunFrame(0.02f);
        // Destruction is completed by the next frame. Until then the object is only marked and
        // does not yet compare equal to null.
        EngineObject.Destroy(sceneObject);
        Assert.True(sceneObject.IsBeingDestroyed);
        Assert.True(sceneObject != null);
        Host.RunFrame(0.02f);
        Assert.True(sceneObject == null);
        // "disabled" appears once: the object was already inactive when it was destroyed.
        Assert.Equal(["disabled", "destroyed"], s_calls);
    }

    [Fact]
    public void A_faulty_hook_is_logged_and_does_not_stop_other_components()
    {
        new SceneObject("bad").AddComponent<Thrower>();
        var good = new SceneObject("good").AddComponent<Recorder>();
        Host.RunFrame(0.02f);
        Host.RunFrame(0.02f);
        Assert.True(good.IsRunning);
        // Two frames give two exceptions, so the faulty component is still called after its first
        // one.
        Assert.Equal(2, Logged.Count(l => l.Kind == LogSeverity.Exception && l.Text.Contains("/bad")));
    }

    [Fact]
    public void A_component_disabled_during_a_frame_does_not_run_in_it()
    {
        var victim = new SceneObject("victim");
        var killer = new SceneObject("killer").AddComponent<Killer>();
        // The victim's component is added after the killer's, although its object is older. The
        // test depends on the killer running first.
        killer.Victim = victim.AddComponent<Recorder>();
        // Two short frames let the victim start and finish its routine, so that only "disabled"
        // can follow.
        Host.Run(0.002f, 0.001f);
        s_calls.Clear();
        killer.Armed = true;
        // The killer runs first and disables the victim, so the victim's hooks must not run any more in this frame.
        Host.RunFrame(0.001f);
        Assert.Equal(["disabled"], s_calls);
    }

    [Fact]
    public void Components_keep_running_after_others_are_deactivated()
    {
        var first = new SceneObject("first").AddComponent<Recorder>();
        new SceneObject("second").AddComponent<Recorder>();
        Host.RunFrame(0.001f);
        first.Object.SetActive(false);
        s_calls.Clear();
        Host.RunFrame(0.001f);
        // Each word appears once, from the second object alone. "fixed" is missing because these
        // frames are too short for a fixed step.
        Assert.Equal(["frame", "routine", "late", "end"], s_calls);
    }

    private sealed class Recorder : Component
    {
        protected override void OnCreated() => s_calls.Add("created");

        protected override void OnEnabled() => s_calls.Add("enabled");

        protected override void OnStarted()
        {
            s_calls.Add("started");
            StartRoutine(Steps());
        }

        protected override void OnFixedStep() => s_calls.Add("fixed");

        protected override void OnFrame() => s_calls.Add("frame");

        protected override void OnLateFrame() => s_calls.Add("late");

        protected override void OnDisabled() => s_calls.Add("disabled");

        protected override void OnDestroyed() => s_calls.Add("destroyed");

        private static IEnumerator Steps()
        {
            yield return null;
            s_calls.Add("routine");
            yield return Wait.EndOfFrame;
            s_calls.Add("end");
        }
    }

    private sealed class Thrower : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("on purpose");
    }

    private sealed class Killer : Component
    {
        [NotInTemplate]
        public Component? Victim;

        /// <summary>
        /// Stays false during the first frames, so that the victim has started before it is
        /// disabled.
        /// </summary>
        public bool Armed;

        protected override void OnFrame()
        {
            if (Armed)
                Victim!.Enabled = false;
        }
    }
}
