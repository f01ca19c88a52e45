namespace Movra.Game;

// Animations of the island: it rises from the sea; when conquered, it explodes and its plots fly to the city's coast.
public partial class XMapIdu
{
    private const float DIKUAI_SINT_VALUE = -0.7f;
    private const float FLOATING_UP_DURATION = 0.1f;
    private const float ThrowSeconds = 0.56f;
    private const float FlightSeconds = 0.6f;
    private const float FlightInterval = 0.2f;
    private const float ThudDelay = 0.5f;

    private static EventController Events => GlobalManager.instance.eventService;

    private CTOMapController Map => Object.GetComponentInParent<CTOMapController>()!;

    public void SetDiKuaiSinkPos() =>
        Plots.ForEach(plot =>
        {
            plot.Transform.LocalPosition = PointOf(plot, finalPoint).LocalPosition with { Y = DIKUAI_SINT_VALUE };
            // Hide the plot, because its trees would stick out of the sea.
            plot.Object.SetActive(false);
        });

    public void WaitUnlockAction()
    {
        SetDiKuaiSinkPos();
        StartRoutine(FloatingUp());
    }

    public void ShowWaitUnlockDiaKuai() => WaitUnlockAction();

    public void ShowMergeToIslandAction()
    {
        StartRoutine(ShowBomEffect());
        StartRoutine(ShowMergeToIslandActionSwitch());
    }

    private IEnumerator FloatingUp()
    {
        isInAction = true;
        Tween? last = null;
        foreach (var plot in Plots)
        {
            plot.Object.SetActive(true);
            last = Tween.LocalPosition(plot.Object, PointOf(plot, finalPoint).LocalPosition, FLOATING_UP_DURATION);
            yield return Wait.Seconds(FLOATING_UP_DURATION);
        }
        yield return last;
        Plots.ForEach(static plot => plot.StartRoutine(plot.ShowFloatingUpEffect()));
        UIMgr.instance.PlaySound("sound/dikuai_chushuiwancheng", Voice);
        (isInAction, isHideAllBian) = (false, false);
        SetBianRedMaterial();
        ShowAllBian();
        Map.EndAnimation();
        Events.FireEvent(CommonEventName.SeparateIslandEnd, JsonTree.Create("idu", m_idu));
        Events.FireEvent(CommonEventName.UpdateFireButtonPos, JsonTree.Empty);
        Events.FireEvent(CommonEventName.CreateNPCMonster, JsonTree.Create("mapIduObj", Object));
        GuideActionManager.ForceAddClickRect("island_" + m_idu, fireBtnPoint);
        GlobalManager.instance.guideMgr?.TriggerGuide("SeparateIslandEnd", m_idu);
    }

    private IEnumerator ShowBomEffect()
    {
        UIMgr.instance.PlaySound("sound/dikuai_baozha", Voice);
        var node = Map.Object.Need("other/bomEffectNode");
        var follower = node.Need<FlowTargetPosition>();
        follower.m_target = renderObj;
        node.SetPosition(renderObj.GetPosition() with { Y = 1 });
        yield return XDiKuai.PlayOnce(node);
        follower.m_target = null;
    }

    private IEnumerator ShowMergeToIslandActionSwitch()
    {
        isInAction = true;
        yield return PaoWuXianAction();
        yield return Fly2Island2();
        isInAction = false;
    }

    private IEnumerator PaoWuXianAction()
    {
        var target = Map.GenerateDiKuaiSeparatePaoWuXianEndPos(m_idu) + breakPoint.Transform.LocalPosition;
        var thrown = 0;
        foreach (var plot in Plots)
        {
            var start = PointOf(plot, finalPoint).Position;
            var end = Map.map.Transform.TransformPoint(target + PointOf(plot, breakPoint).LocalPosition);
            Tween.Path(plot.Object, [start, ((start + end) / 2) with { Y = paowuxian_y }, end], ThrowSeconds)
                .Ease(Easing.OutQuart).Manual().Then(() => thrown++);
        }
        yield return Wait.Until(() => thrown == Plots.Count);
    }

    private IEnumerator Fly2Island2()
    {
        var home = DiKuaiPosData.diKuaiIndexLocalPositionData[m_idu] + finalPoint.Transform.LocalPosition;
        var landed = 0;
        foreach (var plot in Plots)
        {
            var end = Map.map.Transform.TransformPoint(home + PointOf(plot, finalPoint).LocalPosition);
            Tween.Position(plot.Object, end, FlightSeconds).Ease(Easing.InExpo).Manual().Then(() =>
            {
                plot.StartRoutine(plot.ShowMergeEndEffect());
                if (++landed == Plots.Count)
                    OnJoined();
            });
            plot.DelayCall(ThudDelay, static _ => UIMgr.instance.PlaySound("sound/dikuai_zhuangji", Voice));
            yield return Wait.Seconds(FlightInterval);
        }
    }

    private void OnJoined()
    {
        ResetIduUnlockStatePos();
        (isSeparateState, isHideAllBian) = (false, false);
        SetBianHuangMaterial();
        Map.CheckWall();
        Map.EndAnimation();
        Events.FireEvent(CommonEventName.MergeIslandEnd, JsonTree.Create("idu", m_idu));
    }
}
