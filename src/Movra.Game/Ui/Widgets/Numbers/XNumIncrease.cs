namespace Movra.Game;

/// <summary>A whole number that changes step by step.</summary>
public sealed class XNumIncrease : SteppingNumber<int>
{
    /// <param name="cb">Called one interval after the target is reached.</param>
    public void StartIncrease(int curNum, int step, int targetNum, StdCallbackFunc? cb, float waitInterval = 1) =>
        Begin(curNum, step, targetNum, cb, waitInterval);

    protected override string ToText(int value) => NumberFormat.Grouped(value);
}
