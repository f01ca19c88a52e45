namespace Movra.Game;

/// <summary>A number that changes in fractional steps and is shown rounded.</summary>
public sealed class XFloatIncrease : SteppingNumber<float>
{
    private bool m_roundsUp = true;

    public void StartIncrease(
        float curNum, float step, float targetNum, StdCallbackFunc? cb, float waitInterval = 1,
        bool roundsUp = true)
    {
        m_roundsUp = roundsUp;
        Begin(curNum, step, targetNum, cb, waitInterval);
    }

    protected override string ToText(float value) =>
        (m_roundsUp ? MathF.Ceiling(value) : MathF.Floor(value)).ToString("F0", CultureInfo.InvariantCulture);
}
