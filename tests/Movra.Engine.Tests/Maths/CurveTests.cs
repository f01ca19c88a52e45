/*
 * Checks curves and gradients that are parsed from text, at, between and beyond their keys, and
 * that malformed text is refused.
 */
namespace Movra.Engine.Tests.Maths;

public sealed class CurveTests
{
    /// <summary>
    /// A key is time, value, slope before and slope after, with slopes of 0 if left out. For "0,0
    /// 1,1" at 0.25 this gives 3 * 0.0625 - 2 * 0.015625 = 0.15625. Keys may come in any order.
    /// </summary>
    [Theory]
    [InlineData("0,0 1,1", -1, 0)]
    [InlineData("0,0 1,1", 0.25f, 0.15625f)]
    [InlineData("0,0 3,1", 1.5f, 0.5f)]
    [InlineData("1,1,1 0,0,1", 0.3f, 0.3f)]
    [InlineData("0,0,0,2 1,1,2", 0.25f, 0.34375f)]
    [InlineData("0,5", 7, 5)]
    [InlineData("0,0 1,1", 9, 1)]
    public void A_curve_passes_through_its_keys_with_their_slopes(string keys, float time, float value) =>
        Assert.Equal(value, Curve.Parse(keys).Evaluate(time), 0.00001f);

    [Theory]
    [InlineData("")]
    [InlineData("1")]
    [InlineData("0,x")]
    [InlineData("0,1,2,3,4")]
    public void Invalid_text_is_refused(string keys) => Assert.False(Curve.TryParse(keys, null, out _));

    [Fact]
    public void A_gradient_mixes_between_its_stops()
    {
        // The stops are unsorted on purpose. At 0.25, halfway between red at 0 and green at 0.5,
        // each has half its strength.
        var gradient = Gradient.Parse("0.5:00FF00 0:FF0000 1:0000FF00");
        Assert.Equal(new Color(1, 0, 0), gradient.Evaluate(-1));
        Assert.Equal(new Color(0.5f, 0.5f, 0), gradient.Evaluate(0.25f));
        Assert.Equal(new Color(0, 0, 1, 0), gradient.Evaluate(1));
        Assert.False(Gradient.TryParse("0.5:green", null, out _));
    }
}
