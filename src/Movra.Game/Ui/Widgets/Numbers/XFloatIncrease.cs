namespace Movra.Game;

/// <summary>A number that changes in fractional steps and is shown rounded.</summary>
public sealed class XFloatIncrease : SteppingNumber<float>
{
    private bool m_is_celing_or_floor = true;

    /// <param name="is_celing_or_floor">True to round up, false to round down.</param>
    public void StartIncrease(
        float curNum, float baseNum, float targetNum, StdCallbackFunc? cb, float waitInterval = 1,
        bool is_celing_or_floor = true)
    {
        m_is_celing_or_floor = is_celing_or_floor;
        Begin(curNum, baseNum, targetNum, cb, waitInterval);
    }

    protected override string ToText(float value) =>
        (m_is_celing_or_floor ? MathF.Ceiling(value) : MathF.Floor(value)).ToString("F0", CultureInfo.InvariantCulture);
}
