namespace Movra.Game;

/// <summary>A label that tells how long ago something was, for as long as it is seen.</summary>
public class XAge : XSmartBehaviour
{
    private int m_time;

    public void SetTime(int time)
    {
        m_time = time;
        SmartUpdate();
    }

    protected override void OnStart()
    {
        m_waitInterval = 5;
        StartSmartUpdate();
    }

    protected override void SmartUpdate() => Object.Need<Label>().Text = m_time > 0 ? UnionTexts.Age(m_time) : "";
}
