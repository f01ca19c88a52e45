namespace Movra.Game;

/// <summary>A whole number that changes step by step.</summary>
public sealed class XNumIncrease : SteppingNumber<int>
{
    /// <param name="baseNum">The size of a step.</param>
    /// <param name="cb">Called one interval after the target is reached.</param>
    public void StartIncrease(int curNum, int baseNum, int targetNum, StdCallbackFunc? cb, float waitInterval = 1) =>
        Begin(curNum, baseNum, targetNum, cb, waitInterval);

    protected override string ToText(int value) => NumberFormat.Grouped(value);
}
