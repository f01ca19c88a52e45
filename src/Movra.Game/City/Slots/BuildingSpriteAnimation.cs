namespace Movra.Game;

/// <summary>Plays a sprite animation whose frames have numbered names.</summary>
public sealed class BuildingSpriteAnimation : Component
{
    /// <summary>The sprite names, indexed by frame number.</summary>
    private string[] m_spriteNames = [];
    private int m_startIndex;
    private int m_frameCount;
    private int m_callbackFrame;
    private int m_frame;
    private float m_secondsPerFrame = 0.125f;
    private float m_elapsed;
    private bool mLoop;
    private UIEventCallback? m_completeCB;
    private UIEventCallback? m_frameCallback;
    private Sprite? m_sprite;

    public enum State
    {
        Start,
        End,
    }

    public State m_state { get; private set; } = State.End;

    /// <param name="cb">Called at the end of an animation that doesn't loop; null to deactivate the object
    /// instead.</param>
    public void StartAnim(string spriteName, int startIndex, int frameCount, bool loop, bool fitSize,
        UIEventCallback? cb, float secondsPerFrame)
    {
        m_spriteNames = [.. Enumerable.Range(0, startIndex + frameCount).Select(frame => spriteName + frame)];
        m_startIndex = startIndex;
        m_frameCount = frameCount;
        mLoop = loop;
        m_completeCB = cb;
        m_secondsPerFrame = secondsPerFrame;
        m_sprite ??= Object.GetComponent<Sprite>();
        if (fitSize)
            m_sprite?.ResizeToImage();
        m_sprite.SetSpriteName(m_spriteNames[startIndex]);
        m_state = State.Start;
    }

    /// <summary>
    /// Sets a callback for the moment at which the animation reaches the given frame. Ignored if the animation loops.
    /// </summary>
    public void InsertCallBack(int frame, UIEventCallback? cb) =>
        (m_callbackFrame, m_frameCallback) = (frame, cb);

    protected override void OnFrame()
    {
        if (m_state != State.Start || (m_elapsed += Time.RealDelta) <= m_secondsPerFrame)
            return;
        m_elapsed = 0;
        if (++m_frame >= m_startIndex + m_frameCount)
        {
            m_frame = m_startIndex;
            if (!mLoop)
                Finish();
        }
        if (!mLoop && m_callbackFrame != 0 && m_callbackFrame == m_frame)
            m_frameCallback?.Invoke(JsonTree.Empty);
        m_sprite?.Image = m_spriteNames[m_frame];
    }

    private void Finish()
    {
        m_state = State.End;
        if (m_completeCB is null)
            Object.SetActive(false);
        else
            m_completeCB(JsonTree.Empty);
    }
}
