namespace Movra.Game;

// Fires a change event whenever the player's luck, searches or visits, or a child's lessons, have increased over time,
// so that open screens stay up to date.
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

    /// <param name="getDelay">Returns the seconds until the value increases again, or 0 if it doesn't recover any
    /// further.</param>
    private void NotifyOnRecovery(string propertyName, Func<int> getDelay)
    {
        var path = "ladyInfo." + propertyName;
        propCtl.SetPropertyChangeEventListener(path, this, _ => ScheduleNext());
        ScheduleNext();

        void ScheduleNext() =>
            TimerMgr.instance.SetDelayTimer(this, path, getDelay(), () => propCtl.FirePropertyChangeEvent(path));
    }
}
