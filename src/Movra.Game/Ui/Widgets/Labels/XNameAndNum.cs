namespace Movra.Game;

/// <summary>Shows the name and the number of something in the labels "name" and "num".</summary>
public sealed class XNameAndNum : XUIBehaviour
{
    /// <param name="names">The text key of the name.</param>
    public void SetNameAndNumInfo(string names, string curNum, string? totalNum = null)
    {
        xLabel("name").SetTextKey(names);
        if (FindWidget<Label>("num") is { } num)
            num.Text = totalNum is null ? curNum : $"{curNum}/{totalNum}";
    }
}
