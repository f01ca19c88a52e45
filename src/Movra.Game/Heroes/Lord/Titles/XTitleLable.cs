namespace Movra.Game;

/// <summary>A label with a title and a value.</summary>
public class XTitleLable : XUIBehaviour
{
    public void SetTitle(string key) => xLabel("Title").SetTextKey(key);

    public void SetTextKey(string key) => xLabel("Value").SetTextKey(key);

    public void SetText(string text) => xLabel("Value").Text = text;

    public void SetTitleColor(Color color) => xLabel("Title").Color = color;

    public void SetValueColor(Color color) => xLabel("Value").Color = color;
}
