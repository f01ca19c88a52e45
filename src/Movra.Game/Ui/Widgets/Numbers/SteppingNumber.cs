/*
 * Counts a number up or down on a label. A subclass calls Begin, which stores the run's values and
 * starts the updates; each SmartUpdate then takes one step and writes the result through ToText.
 * The state goes from RUN through OVER to STOP, so the callback comes one update after the last
 * number appears.
 */
namespace Movra.Game;

/// <summary>
/// A number on the object's label that changes by a fixed step at regular intervals until it reaches or passes its
/// target.
/// </summary>
public abstract class SteppingNumber<T> : XUIBehaviour where T : INumber<T>
{
    private Label? m_label;
    /// <summary>
    /// SmartUpdate negates this when isReduce is set, so a countdown also takes a positive step.
    /// </summary>
    private T stepSize = T.Zero;
    private T targetValue = T.Zero;
    private StdCallbackFunc? m_cb;

    public enum STATE
    {
        RUN = 0,
        OVER = 1,
        STOP = 2,
    }

    public STATE m_state { get; private set; } = STATE.STOP;

    /// <summary>The current number.</summary>
    [NotInTemplate]
    public T totalValue { get; private set; } = T.Zero;

    /// <summary>Whether the number counts down.</summary>
    public bool isReduce { get; set; }

    /// <summary>
    /// Ends the run without calling the callback; the number stays as it is.
    /// </summary>
    public void StopIncrease()
    {
        m_state = STATE.STOP;
        StopSmartUpdate();
    }

    protected void Begin(T from, T step, T target, StdCallbackFunc? cb, float waitInterval)
    {
        totalValue = from;
        stepSize = step;
        targetValue = target;
        m_cb = cb;
        m_waitInterval = waitInterval;
        m_label = Object.GetComponent<Label>();
        if (m_label != null)
            m_label.TabularDigits = true;
        m_state = STATE.RUN;
        StartSmartUpdate();
    }

    protected abstract string ToText(T value);

    protected override void SmartUpdate()
    {
        if (m_state == STATE.OVER)
        {
            // Set before the call, so that a callback that calls Begin keeps the new RUN state.
            m_state = STATE.STOP;
            m_cb?.Invoke();
        }
        else if (m_state == STATE.RUN)
        {
            totalValue += isReduce ? -stepSize : stepSize;
            // The number isn't clamped: from 0 to 10 in steps of 3, it ends at 12.
            if (isReduce ? totalValue <= targetValue : totalValue >= targetValue)
                m_state = STATE.OVER;
            if (m_label != null)
                m_label.Text = ToText(totalValue);
        }
    }
}
