/*
 * Checks movement toward a target, differences between angles in degrees and the interpolation of
 * directions, with numbers that can be worked out by hand.
 */
using System.Numerics;

namespace Movra.Engine.Tests.Maths;

public sealed class VectorsTests
{
    [Fact]
    public void Movement_stops_at_its_target()
    {
        Assert.Equal(new Vector3(3, 0, 0), Vectors.MoveToward(Vector3.UnitX, new Vector3(9, 0, 0), 2));
        Assert.Equal(new Vector3(9, 0, 0), Vectors.MoveToward(Vector3.UnitX, new Vector3(9, 0, 0), 20));
        // From 1 toward -5 by 2 gives -1, while 0.5 is nearer than 2 and is reached without
        // overshooting.
        Assert.Equal((-1f, 0.5f), (Vectors.MoveToward(1, -5, 2), Vectors.MoveToward(1, 0.5f, 2)));
    }

    /// <summary>
    /// From -700 to 30 is 730, which is 10 after two full turns. A half turn is 180 in both
    /// directions, never -180.
    /// </summary>
    [Theory]
    [InlineData(350, 10, 20)]
    [InlineData(10, 350, -20)]
    [InlineData(0, 180, 180)]
    [InlineData(0, -180, 180)]
    [InlineData(-700, 30, 10)]
    public void The_difference_between_angles_takes_the_shorter_way(float from, float to, float difference) =>
        Assert.Equal(difference, Vectors.AngleBetween(from, to));

    [Fact]
    public void Directions_are_interpolated_evenly()
    {
        var (a, b) = (new Vector3(2, 0, 0), new Vector3(0, 4, 0));
        Assert.Equal((90f, 90f, -90f),
            (Vectors.Angle(a, b), Vectors.SignedAngle(a, b, Vector3.UnitZ), Vectors.SignedAngle(b, a, Vector3.UnitZ)));
        var third = Vectors.Slerp(a, b, 1 / 3f);
        Assert.Equal(30, Vectors.Angle(a, third), 0.01f);
        // The length is interpolated too: a third of the way from 2 to 4 is 8/3.
        Assert.Equal(8 / 3f, third.Length(), 0.001f);
        // Opposite directions have no single plane to turn in, so only the angle is checked.
        Assert.Equal(90, Vectors.Angle(a, Vectors.Slerp(a, -a, 0.5f)), 0.01f);
        Assert.Equal(0, Vectors.Angle(a, default));
    }
}
