namespace Movra.Game;

/// <summary>A label that shows how long ago something happened and keeps itself up to date.</summary>
public class XAge : XSmartBehaviour
{
    private Func<string> m_getText = static () => "";

    public void SetTime(int time) => SetTextSource(() => time > 0 ? UnionTexts.FormatAge(time) : "");

    /// <param name="getText">Returns the label's text. Called every second.</param>
    public void SetTextSource(Func<string> getText)
    {
        m_getText = getText;
        SmartUpdate();
    }

    protected override void OnStart()
    {
        m_waitInterval = 1;
        StartSmartUpdate();
    }

    protected override void SmartUpdate() => Object.Need<Label>().Text = m_getText();
}
