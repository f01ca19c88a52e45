namespace Movra.Game;

/// <summary>Shows one of the wall's counts together with its maximum.</summary>
public class XCastleWallProgress : XUIBehaviour
{
    /// <param name="name">The text key of the count's name.</param>
    public void SetInfo(int curNum, int maxNum, float value, string name)
    {
        xLabel("name").SetTextKey(name);
        Object.SetText("num", NumberFormat.Fraction(curNum, maxNum));
        xWidget<ProgressBar>("progress").Value = value;
    }
}
