namespace Movra.Game;

/// <summary>
/// Shows a number plus or minus the amount that armies have gathered so far. Updates it every second.
/// </summary>
public sealed class XCollectResIncrease : XNumIncreaseBase
{
    private CollectData[] collectDatas = [];

    /// <param name="data">The initial number as "curNum", and the gathering armies as "collectMember".</param>
    public override void StartIncrease(JsonTree data, StdCallbackFunc? cb)
    {
        base.StartIncrease(data, cb);
        curNum = data.GetInt("curNum");
        collectDatas = [.. data.GetSubJsonTreeList("collectMember").Select(member =>
            new CollectData(member.GetInt("collectStartTime"), member.GetInt("collectEndTime"),
                member.GetInt("collectNum")))];
        SmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (m_state == STATE.STOP)
            return;
        var now = TimeMgr.instance.GetTimeStamp();
        var gathered = 0L;
        var isRunning = false;
        foreach (var (start, end, amount) in collectDatas)
        {
            isRunning |= now < end;
            gathered += now >= end ? amount : now <= start ? 0 : (long)amount * (now - start) / (end - start);
        }
        m_label!.Text = NumberFormat.Grouped(isReduce ? curNum - gathered : curNum + gathered);
        if (isRunning)
            return;
        var onEnd = collectDatas.Length > 0 ? m_cb : null;
        StopIncrease();
        onEnd?.Invoke();
    }

    private readonly record struct CollectData(int StartTime, int EndTime, int CollectNum);
}
