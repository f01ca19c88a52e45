namespace Movra.Game;

/// <summary>An icon with a value beside it.</summary>
public sealed class XIconCount : XUIBehaviour
{
    /// <param name="prefix">The text in front of the number, like " X ".</param>
    public void SetIconCount(string spriteName, int count, string prefix = "") =>
        SetIconValue(spriteName, count.ToString(CultureInfo.InvariantCulture), prefix);

    public void SetIconValue(string spriteName, string value, string prefix = "")
    {
        xWidget<Sprite>("Icon").SetSpriteName(spriteName);
        SetValue(prefix + value);
    }

    /// <summary>Clears the value but keeps the icon.</summary>
    public void Clear() => SetValue("");

    private void SetValue(string text)
    {
        if (FindWidget<Label>("Value") is { } label)
            label.Text = text;
    }
}
