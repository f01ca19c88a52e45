namespace Movra.Game;

/// <summary>Base of numbers that are calculated every second from the values in a tree.</summary>
public abstract class XNumIncreaseBase : XUIBehaviour
{
    private Label? _label;

    public enum STATE
    {
        RUN = 0,
        OVER = 1,
        STOP = 2,
    }

    public STATE m_state { get; protected set; } = STATE.STOP;

    public virtual Label? m_label => _label != null ? _label : _label = Object.GetComponent<Label>();

    /// <summary>Whether the number counts down.</summary>
    public virtual bool isReduce { get; set; }

    protected JsonTree data { get; private set; } = JsonTree.Empty;

    protected int curNum { get; set; }

    protected StdCallbackFunc? m_cb { get; private set; }

    public virtual void StartIncrease(JsonTree data, StdCallbackFunc? cb)
    {
        this.data = data;
        m_cb = cb;
        m_state = STATE.RUN;
        m_waitInterval = 1;
        StartSmartUpdate();
    }

    public virtual void StopIncrease()
    {
        m_state = STATE.STOP;
        StopSmartUpdate();
    }
}
