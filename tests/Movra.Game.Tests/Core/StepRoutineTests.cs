using System.Collections;

namespace Movra.Game.Tests.Core;

public class StepRoutineTests : HostTest
{
    private readonly Runner _runner;

    public StepRoutineTests() => _runner = new SceneObject("runner").AddComponent<Runner>();

    [Fact]
    public void First_value_of_the_result_type_ends_the_routine()
    {
        var steps = new List<int>();
        var isCleanedUp = false;
        var routine = _runner.StartStepRoutine<string>(Routine());
        Host.RunFrame(0.01f);
        Assert.False(routine.isOver);
        Host.RunFrame(0.01f);

        Assert.True(routine.isOver);
        Assert.Equal("done", routine.Value);
        Assert.Null(routine.Error);
        Assert.Equal([1, 2], steps);
        Assert.True(isCleanedUp);

        IEnumerator Routine()
        {
            try
            {
                yield return null;
                steps.Add(1);
                yield return Inner();
                steps.Add(2);
                yield return "done";
                steps.Add(3);
            }
            finally
            {
                isCleanedUp = true;
            }
        }

        static IEnumerator Inner()
        {
            yield return "not the result";
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Exception_is_reported_once_and_kept_as_the_error(bool isNested)
    {
        var routine = _runner.StartStepRoutine<string>(Outer());

        Assert.True(routine.isOver);
        Assert.Equal("broken", routine.Error);
        Assert.Null(routine.Value);
        Assert.Single(Logged);

        IEnumerator Outer()
        {
            if (isNested)
                yield return Fail();
            throw new FormatException("broken");
        }

        static IEnumerator Fail()
        {
            yield return Throw();
        }

        static object Throw() => throw new FormatException("broken");
    }

    [Fact]
    public void Several_routines_advance_side_by_side_until_all_have_ended()
    {
        var wait = _runner.WaitMulti([Steps(1), Steps(3), Steps(2)]);
        var steps = 0;
        while (wait.MoveNext())
            steps++;

        Assert.Equal(3, steps);

        static IEnumerator Steps(int count)
        {
            for (var i = 0; i < count; i++)
                yield return Wait.Seconds(100);
        }
    }

    private sealed class Runner : Component;
}
