namespace Movra.Game;

/// <summary>Plays a sprite animation whose frames have numbered names.</summary>
public sealed class BuildingSpriteAnimation : Component
{
    /// <summary>The sprite names, indexed by frame number.</summary>
    private string[] m_frames = [];
    private int m_startIndex;
    private int m_frameCount;
    private int m_insertIndex;
    private int index;
    private float interval = 0.125f;
    private float mDelta;
    private bool mLoop;
    private UIEventCallback? m_completeCB;
    private UIEventCallback? m_insertCB;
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
        UIEventCallback? cb, float inter)
    {
        m_frames = [.. Enumerable.Range(0, startIndex + frameCount).Select(frame => spriteName + frame)];
        m_startIndex = startIndex;
        m_frameCount = frameCount;
        mLoop = loop;
        m_completeCB = cb;
        interval = inter;
        m_sprite ??= Object.GetComponent<Sprite>();
        if (fitSize)
            m_sprite?.MakePixelPerfect();
        m_sprite.SetSpriteName(m_frames[startIndex]);
        m_state = State.Start;
    }

    /// <summary>
    /// Sets a callback for the moment at which the animation reaches the given frame. Ignored if the animation loops.
    /// </summary>
    public void InsertCallBack(int insert_index, UIEventCallback? cb) =>
        (m_insertIndex, m_insertCB) = (insert_index, cb);

    protected override void OnFrame()
    {
        if (m_state != State.Start || (mDelta += Time.RealDelta) <= interval)
            return;
        mDelta = 0;
        if (++index >= m_startIndex + m_frameCount)
        {
            index = m_startIndex;
            if (!mLoop)
                Finish();
        }
        if (!mLoop && m_insertIndex != 0 && m_insertIndex == index)
            m_insertCB?.Invoke(JsonTree.Empty);
        m_sprite?.Image = m_frames[index];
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
