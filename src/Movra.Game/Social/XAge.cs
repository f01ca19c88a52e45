namespace Movra.Game;

/// <summary>A label that tells how long ago something was, for as long as it is seen.</summary>
public class XAge : XSmartBehaviour
{
    private Func<string> m_text = static () => "";

    public void SetTime(int time) => Follow(() => time > 0 ? UnionTexts.Age(time) : "");

    /// <param name="text">For a label that says more than the age.</param>
    public void Follow(Func<string> text)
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
