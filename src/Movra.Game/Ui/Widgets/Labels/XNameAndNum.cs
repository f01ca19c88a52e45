namespace Movra.Game;

/// <summary>Shows the name and the number of something in the labels "name" and "num".</summary>
public sealed class XNameAndNum : XUIBehaviour
{
    public void SetNameAndNumInfo(string nameKey, string number, string? total = null)
    {
        xLabel("name").SetTextKey(nameKey);
        if (FindWidget<Label>("num") is { } num)
            num.Text = total is null ? number : $"{number}/{total}";
    }
}
