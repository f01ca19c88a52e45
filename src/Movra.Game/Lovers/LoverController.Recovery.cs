namespace Movra.Game;

// Recovery of luck, searches, visits and lessons over time. Fires a change event whenever one of these counts has
// increased, so that open screens stay up to date.
public partial class LoverController
{
    protected override void OnStart()
    {
        base.OnStart();
        NotifyOnRecovery("LuckyNum", () => GetCurLuck() < MaxAutoLuck
            ? GetSecondsToNext(ladyInfo.GetInt("LuckyCDStartTime"), RecoveryLuckTime) : 0);
        NotifyOnRecovery("FindNum", () => GetCurFind() < MaxAutoFind ? FindRecoverRemainning() : 0);
        NotifyOnRecovery("CallNum", () =>
            GetCurCall() < Math.Min(recoverCallCount, MaxCall) ? CallRecoverRemainning() : 0);
        NotifyOnRecovery("OffspringList", () => ladyInfo.SubTree("OffspringList").Keys
            .Where(id => GetChildTrainTimes(id) < MaxAutoTrain).Select(TrainRecoverRemainning).DefaultIfEmpty().Min());
    }

    /// <param name="getDelay">Returns the seconds until the count increases again, or 0 if it doesn't recover any
    /// further.</param>
    private void NotifyOnRecovery(string count, Func<int> getDelay)
    {
        var path = "ladyInfo." + count;
        propCtl.SetPropertyChangeEventListener(path, this, _ => ScheduleNext());
        ScheduleNext();

        void ScheduleNext() =>
            TimerMgr.instance.SetDelayTimer(this, path, getDelay(), () => propCtl.FirePropertyChangeEvent(path));
    }
}
