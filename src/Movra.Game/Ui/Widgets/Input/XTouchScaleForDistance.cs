namespace Movra.Game;

/// <summary>Moves a position, such as a camera's, between two limits by pinching or with the mouse wheel.</summary>
public sealed class XTouchScaleForDistance : PinchWidget
{
    private Vector3 m_curPos;
    private SceneObject? m_point;
    private Action<Vector3>? m_cb;
    private StdCallbackFunc? m_scaleEndCb;
    private bool m_hasReportedEnd;

    /// <summary>The position reached by spreading the fingers or turning the wheel forward.</summary>
    public Vector3 minPos { get; set; }

    public Vector3 maxPos { get; set; }

    /// <param name="cb">Called with each new position.</param>
    /// <param name="endCb">Called when the gesture has ended.</param>
    public void SetCb(Action<Vector3>? cb, StdCallbackFunc? endCb) => (m_cb, m_scaleEndCb) = (cb, endCb);

    public void SetCurrentPosition(Vector3 position) => m_curPos = position;

    /// <summary>
    /// Sets an object whose current position is the start of each movement. Needed if other code moves the object too.
    /// </summary>
    public void SetCurrentPoint(SceneObject? point) => m_point = point;

    /// <summary>Calls the end callback, unless it has already been called since the last gesture.</summary>
    public void CheckFireScaleEndEvent()
    {
        if (m_hasReportedEnd)
            return;
        m_hasReportedEnd = true;
        m_scaleEndCb?.Invoke();
    }

    protected override void OnIdle() => CheckFireScaleEndEvent();

    protected override void OnZoom(float change, Vector2 center)
    {
        m_hasReportedEnd = false;
        if (change == 0)
            return;
        var from = m_point != null ? m_point.Transform.LocalPosition : m_curPos;
        var position = Vector3.Lerp(from, change > 0 ? minPos : maxPos, Math.Min(1, Math.Abs(change)));
        if (position == m_curPos)
            return;
        m_curPos = position;
        m_cb?.Invoke(position);
    }
}
