namespace Movra.Game;

/// <summary>One of the wall's counts against its limit.</summary>
public class XCastleWallProgress : XUIBehaviour
{
    /// <param name="name">The key of its name.</param>
    public void SetInfo(int curNum, int maxNum, float value, string name)
    {
        xLabel("name").SetTextKey(name);
        Object.SetText("num", NumberFormat.Fraction(curNum, maxNum));
        xWidget<ProgressBar>("progress").Value = value;
    }
}
