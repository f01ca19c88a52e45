namespace Movra.Game;

// What comes back by itself is told as a change of its count, portion by portion, so that all that shows it follows.
public partial class LoverController
{
    protected override void OnStart()
    {
        base.OnStart();
        Announce("LuckyNum", () => GetCurLuck() < MaxAutoLuck
            ? Remaining(ladyInfo.GetInt("LuckyCDStartTime"), RecoveryLuckTime) : 0);
        Announce("FindNum", () => GetCurFind() < MaxAutoFind ? FindRecoverRemainning() : 0);
        Announce("CallNum", () => GetCurCall() < Math.Min(recoverCallCount, MaxCall) ? CallRecoverRemainning() : 0);
        Announce("OffspringList", () => ladyInfo.SubTree("OffspringList").Keys
            .Where(id => GetChildTrainTimes(id) < MaxAutoTrain).Select(TrainRecoverRemainning).DefaultIfEmpty().Min());
    }

    /// <param name="wait">The seconds to the next portion; 0 when nothing is missing.</param>
    private void Announce(string count, Func<int> wait)
    {
        var path = "ladyInfo." + count;
        propCtl.SetPropertyChangeEventListener(path, this, _ => Await());
        Await();

        void Await() =>
            TimerMgr.instance.SetDelayTimer(this, path, wait(), () => propCtl.FirePropertyChangeEvent(path));
    }
}
