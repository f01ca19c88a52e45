namespace Movra.Game;

public abstract partial class XBattleSmartBehaviour
{
    private readonly List<DelayCallData> m_delayCallList = [];
    private readonly List<CsCallbackFunc> m_callOnTheFrameEnd = [];

    /// <summary>Whether calls wait for the end of a step, or for some later one.</summary>
    internal bool HasCalls(bool atEnd) => (atEnd ? m_callOnTheFrameEnd.Count : m_delayCallList.Count) > 0;

    /// <summary>Calls back after some battle seconds; with <see cref="isAutoUpdate"/>, seconds of game time.</summary>
    public void DelayCall(float delay, CsCallbackFunc f)
    {
        if (isAutoUpdate)
        {
            StartRoutine(Later());
            return;
        }
        m_delayCallList.Add(new DelayCallData(BattleTimeMgr.instance.frameCount + (int)MathF.Round(StepsIn(delay)), f));

        IEnumerator Later()
        {
            yield return Wait.Seconds(delay);
            Call(f);
        }
    }

    /// <summary>
    /// Calls back in the next battle step; with <see cref="isAutoUpdate"/>, at the end of the next frame.
    /// </summary>
    public void NextFrame(CsCallbackFunc f)
    {
        if (isAutoUpdate)
            StartRoutine(FrameCalls.Next(f));
        else
            m_delayCallList.Add(new DelayCallData(BattleTimeMgr.instance.frameCount + 1, f));
    }

    /// <summary>Calls back at the end of this battle step; with <see cref="isAutoUpdate"/>, of this frame.</summary>
    public void CallOnTheFrameEnd(CsCallbackFunc f)
    {
        if (isAutoUpdate)
            StartRoutine(FrameCalls.ThisFrame(f));
        else
            m_callOnTheFrameEnd.Add(f);
    }

    /// <summary>Second phase of a battle step: the delayed calls that are due, newest first.</summary>
    public void ManualStartStepRoutine()
    {
        var step = BattleTimeMgr.instance.frameCount;
        for (var i = m_delayCallList.Count - 1; i >= 0; i--)
        {
            // A call may have emptied the list.
            if (i >= m_delayCallList.Count || m_delayCallList[i].frameNum > step)
                continue;
            var call = m_delayCallList[i].cb;
            m_delayCallList.RemoveAt(i);
            Call(call);
        }
    }

    /// <summary>Last phase of a battle step.</summary>
    public void ManualCallOnTheFrameEnd()
    {
        for (var i = m_callOnTheFrameEnd.Count - 1; i >= 0; i--)
        {
            if (i >= m_callOnTheFrameEnd.Count)
                continue;
            var call = m_callOnTheFrameEnd[i];
            m_callOnTheFrameEnd.RemoveAt(i);
            Call(call);
        }
    }

    /// <summary>Drops the calls that wait.</summary>
    protected virtual void Clear()
    {
        m_delayCallList.Clear();
        m_callOnTheFrameEnd.Clear();
    }

    /// <summary>A call that fails is gone, and the battle goes on.</summary>
    private static void Call(CsCallbackFunc f)
    {
        try
        {
            f(XEvent.Empty);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>A call and the battle step from which on it is due.</summary>
    public readonly record struct DelayCallData(int frameNum, CsCallbackFunc cb);
}
