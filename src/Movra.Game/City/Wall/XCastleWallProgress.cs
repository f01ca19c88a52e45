namespace Movra.Game;

/// <summary>Shows one of the wall's counts together with its maximum.</summary>
public class XCastleWallProgress : XUIBehaviour
{
    /// <param name="nameKey">The text key of the count's name.</param>
    public void SetInfo(int curNum, int maxNum, float ratio, string nameKey)
    {
        xLabel("name").SetTextKey(nameKey);
        Object.SetText("num", NumberFormat.Fraction(curNum, maxNum));
        xWidget<ProgressBar>("progress").Value = ratio;
    }
}
