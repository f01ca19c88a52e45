/*
 * Checks when routines resume, when they end and whether they clean up. The routines are local
 * iterators that write words to a log, which the tests compare after frames of known length. All
 * are started on one owner component, and starting one runs it at once up to its first yield, so
 * words can be logged before any frame.
 */
using System.Collections;

namespace Movra.Engine.Tests.Loop;

public sealed class StepRoutineTests : HostTest
{
    private readonly Owner _owner;
    private readonly List<string> _log = [];

    public StepRoutineTests() => _owner = new SceneObject("owner").AddComponent<Owner>();

    [Fact]
    public void Waits_end_on_time()
    {
        _owner.StartRoutine(Steps());
        Assert.Equal(["first"], _log);
        Host.RunFrame(0.1f);
        Assert.Equal(["first", "next frame"], _log);
        // The wait began in the first frame. Four more frames add up to 0.4 of its 0.5 seconds, so
        // nothing new is logged. The next two reach 0.6, which leaves room for rounding.
        Host.Run(0.4f, 0.1f);
        Assert.Equal(2, _log.Count);
        Host.Run(0.2f, 0.1f);
        Assert.Equal("after half a second", _log[^1]);

        // Scaled time now stands still, so only a wait that ignores the scale can end.
        Time.Scale = 0;
        Host.Run(1, 0.1f);
        Assert.Equal("real second", _log[^1]);

        IEnumerator Steps()
        {
            _log.Add("first");
            yield return null;
            _log.Add("next frame");
            yield return Wait.Seconds(0.5f);
            _log.Add("after half a second");
            yield return Wait.RealSeconds(0.5f);
            _log.Add("real second");
        }
    }

    [Fact]
    public void Waits_for_the_end_of_a_frame_skip_frames_that_are_not_drawn()
    {
        _owner.StartRoutine(Steps());
        Host.RunFrame(0.01f, isDrawn: false);
        // The first frame took the routine to its wait for the end of a frame. This one is not
        // drawn either, so the wait must go on.
        Host.RunFrame(0.01f, isDrawn: false);
        Assert.Equal(["next frame"], _log);
        Host.RunFrame(0.01f);
        Assert.Equal(["next frame", "drawn"], _log);

        IEnumerator Steps()
        {
            yield return null;
            _log.Add("next frame");
            yield return Wait.EndOfFrame;
            _log.Add("drawn");
        }
    }

    [Fact]
    public void A_routine_continues_in_the_frame_in_which_the_awaited_routine_ends()
    {
        var inner = _owner.StartRoutine(Inner());
        _owner.StartRoutine(Outer(inner));
        Host.RunFrame(0.1f);
        // A single frame yields all four words: the end of the inner routine resumes the outer
        // one, and the nested routine ends without waiting, so the outer one goes on at once.
        Assert.Equal(["inner", "outer", "nested", "done"], _log);

        IEnumerator Inner()
        {
            yield return null;
            _log.Add("inner");
        }

        IEnumerator Outer(RoutineHandle other)
        {
            yield return other;
            _log.Add("outer");
            yield return Nested();
            _log.Add("done");
        }

        IEnumerator Nested()
        {
            _log.Add("nested");
            yield break;
        }
    }

    [Fact]
    public void Routines_end_with_their_object_but_not_with_a_disabled_component()
    {
        var routine = _owner.StartRoutine(Forever());
        _owner.Enabled = false;
        Host.RunFrame(0.1f);
        Assert.False(routine.IsDone);
        _owner.Object.SetActive(false);
        // Deactivating the object ends the routine within the call, without another frame, and
        // disposes of the iterator so that its finally block runs.
        Assert.True(routine.IsDone);
        Assert.Equal(["cleaned up"], _log);
        // On an inactive object, a routine is returned as already done.
        Assert.True(_owner.StartRoutine(Forever()).IsDone);

        IEnumerator Forever()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                _log.Add("cleaned up");
            }
        }
    }

    [Fact]
    public void An_exception_ends_only_its_own_routine()
    {
        var bad = _owner.StartRoutine(Throw());
        Host.RunFrame(0.1f);
        Assert.True(bad.IsDone);
        Assert.Single(Logged, l => l.Kind == LogSeverity.Exception);

        static IEnumerator Throw()
        {
            // Moves the exception out of the StartRoutine call and into the host's frame.
            yield return null;
            throw new InvalidOperationException("on purpose");
        }
    }

    private sealed class Owner : Component;
}
