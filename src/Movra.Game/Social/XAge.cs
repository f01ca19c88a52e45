namespace Movra.Game;

/// <summary>A label that shows how long ago something happened and keeps itself up to date.</summary>
public class XAge : XSmartBehaviour
{
    private Func<string> m_text = static () => "";

    public void SetTime(int time) => SetTextSource(() => time > 0 ? UnionTexts.FormatAge(time) : "");

    /// <param name="text">Returns the label's text. Called every second.</param>
    public void SetTextSource(Func<string> text)
    {
        m_text = text;
        SmartUpdate();
    }

    protected override void OnStart()
    {
        m_waitInterval = 1;
        StartSmartUpdate();
    }

    protected override void SmartUpdate() => Object.Need<Label>().Text = m_text();
}
