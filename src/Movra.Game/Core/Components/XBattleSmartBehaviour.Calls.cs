namespace Movra.Game;

public abstract partial class XBattleSmartBehaviour
{
    private readonly List<DelayCallData> m_delayCallList = [];
    private readonly List<CsCallbackFunc> m_frameEndCalls = [];

    /// <summary>
    /// Returns whether callbacks are pending: those for the end of the current battle step if <paramref name="atEnd"/>
    /// is true, otherwise those for a later step.
    /// </summary>
    internal bool HasPendingCalls(bool atEnd) => (atEnd ? m_frameEndCalls.Count : m_delayCallList.Count) > 0;

    /// <summary>
    /// Runs a callback after the given number of seconds of battle time, or of game time if <see cref="isAutoUpdate"/>
    /// is set.
    /// </summary>
    public void DelayCall(float delay, CsCallbackFunc callback)
    {
        if (isAutoUpdate)
        {
            StartRoutine(RunAfterDelay());
            return;
        }
        m_delayCallList.Add(
            new DelayCallData(BattleTimeMgr.instance.frameCount + (int)MathF.Round(ToSteps(delay)), callback));

        IEnumerator RunAfterDelay()
        {
            yield return Wait.Seconds(delay);
            InvokeSafely(callback);
        }
    }

    /// <summary>
    /// Runs a callback in the next battle step. If <see cref="isAutoUpdate"/> is set, runs it at the end of the next
    /// frame.
    /// </summary>
    public void NextFrame(CsCallbackFunc callback)
    {
        if (isAutoUpdate)
            StartRoutine(FrameCalls.AtEndOfNextFrame(callback));
        else
            m_delayCallList.Add(new DelayCallData(BattleTimeMgr.instance.frameCount + 1, callback));
    }

    /// <summary>
    /// Runs a callback at the end of the current battle step, or of the current frame if <see cref="isAutoUpdate"/> is
    /// set.
    /// </summary>
    public void CallOnTheFrameEnd(CsCallbackFunc callback)
    {
        if (isAutoUpdate)
            StartRoutine(FrameCalls.AtEndOfFrame(callback));
        else
            m_frameEndCalls.Add(callback);
    }

    /// <summary>Second phase of a battle step: runs the delayed callbacks that are due, newest first.</summary>
    public void ManualStartStepRoutine()
    {
        var step = BattleTimeMgr.instance.frameCount;
        for (var i = m_delayCallList.Count - 1; i >= 0; i--)
        {
            // A callback may have emptied the list.
            if (i >= m_delayCallList.Count || m_delayCallList[i].frameNum > step)
                continue;
            var call = m_delayCallList[i].cb;
            m_delayCallList.RemoveAt(i);
            InvokeSafely(call);
        }
    }

    /// <summary>
    /// Last phase of a battle step: runs the callbacks added by <see cref="CallOnTheFrameEnd"/>, newest first.
    /// </summary>
    public void ManualCallOnTheFrameEnd()
    {
        for (var i = m_frameEndCalls.Count - 1; i >= 0; i--)
        {
            if (i >= m_frameEndCalls.Count)
                continue;
            var call = m_frameEndCalls[i];
            m_frameEndCalls.RemoveAt(i);
            InvokeSafely(call);
        }
    }

    /// <summary>Removes all pending callbacks without running them.</summary>
    protected virtual void Clear()
    {
        m_delayCallList.Clear();
        m_frameEndCalls.Clear();
    }

    /// <summary>Runs a callback. Exceptions are only logged, so that the battle continues.</summary>
    private static void InvokeSafely(CsCallbackFunc callback)
    {
        try
        {
            callback(XEvent.Empty);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>A callback and the first battle step in which it may run.</summary>
    public readonly record struct DelayCallData(int frameNum, CsCallbackFunc cb);
}
