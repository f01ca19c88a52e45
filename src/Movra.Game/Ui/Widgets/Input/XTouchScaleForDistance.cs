namespace Movra.Game;

/// <summary>Moves a place, like a camera's, between two others by two fingers or the wheel.</summary>
public sealed class XTouchScaleForDistance : PinchWidget
{
    private Vector3 m_curPos;
    private SceneObject? m_point;
    private Action<Vector3>? m_cb;
    private StdCallbackFunc? m_scaleEndCb;
    private bool hasScaleEndFire;

    /// <summary>Where spread fingers and the wheel forward lead to.</summary>
    public Vector3 minPos { get; set; }

    public Vector3 maxPos { get; set; }

    /// <param name="cb">Hears each new place.</param>
    /// <param name="endCb">Runs when the movement has ended.</param>
    public void SetCb(Action<Vector3>? cb, StdCallbackFunc? endCb) => (m_cb, m_scaleEndCb) = (cb, endCb);

    public void SetCurrentPosition(Vector3 position) => m_curPos = position;

    /// <summary>An object that is moved by others too: each movement begins where it stands.</summary>
    public void SetCurrentPoint(SceneObject? point) => m_point = point;

    public void CheckFireScaleEndEvent()
    {
        if (hasScaleEndFire)
            return;
        hasScaleEndFire = true;
        m_scaleEndCb?.Invoke();
    }

    protected override void OnRest() => CheckFireScaleEndEvent();

    protected override void OnZoom(float change, Vector2 center)
    {
        hasScaleEndFire = false;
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
