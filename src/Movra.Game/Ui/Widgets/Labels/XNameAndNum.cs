namespace Movra.Game;

/// <summary>The name of something and how many there are of it, "name" and "num".</summary>
public sealed class XNameAndNum : XUIBehaviour
{
    /// <param name="names">The key of the name.</param>
    public void SetNameAndNumInfo(string names, string curNum, string? totalNum = null)
    {
        xLabel("name").SetTextKey(names);
        if (FindWidget<Label>("num") is { } num)
            num.Text = totalNum is null ? curNum : $"{curNum}/{totalNum}";
    }
}
