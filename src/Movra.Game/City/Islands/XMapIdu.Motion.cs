/*
 * Runs an island's two animations as routines that move its plots towards the child points of
 * finalPoint and breakPoint, so CreatePlots must have run before. WaitUnlockAction sinks the plots
 * and raises them in turn. ShowMergeToIslandAction throws them out together, then sends them to
 * the city one after another. Both end by notifying the map and firing an event, on which
 * CTOMapDataController clears its pending island number.
 */
namespace Movra.Game;

// Animations: the island rises from the sea. When it is conquered, it explodes and its plots fly to the city's coast.
public partial class XMapIdu
{
    private const float DIKUAI_SINT_VALUE = -0.7f;
    private const float FLOATING_UP_DURATION = 0.1f;
    private const float ThrowSeconds = 0.56f;
    private const float FlightSeconds = 0.6f;
    /// <summary>
    /// Shorter than a flight, so flights overlap: plots start at 0, 0.2 and 0.4 s, and the first
    /// lands at 0.6 s.
    /// </summary>
    private const float FlightInterval = 0.2f;
    private const float ThudDelay = 0.5f;

    private static EventController Events => GlobalManager.instance.eventService;

    private CTOMapController Map => Object.GetComponentInParent<CTOMapController>()!;

    /// <summary>Hides the plots below the surface of the sea.</summary>
    public void SetDiKuaiSinkPos() =>
        Plots.ForEach(plot =>
        {
            // Keeps x and z of the final point, so that the plot later rises straight up.
            plot.Transform.LocalPosition = PointOf(plot, finalPoint).LocalPosition with { Y = DIKUAI_SINT_VALUE };
            // Hide the plot, because its trees would stick out of the sea.
            plot.Object.SetActive(false);
        });

    /// <summary>Lets the island rise from the sea.</summary>
    public void WaitUnlockAction()
    {
        SetDiKuaiSinkPos();
        StartRoutine(FloatingUp());
    }

    public void ShowWaitUnlockDiaKuai() => WaitUnlockAction();

    /// <summary>Lets the island explode and join the city.</summary>
    public void ShowMergeToIslandAction()
    {
        StartRoutine(ShowBomEffect());
        StartRoutine(ShowMergeToIslandActionSwitch());
    }

    private IEnumerator FloatingUp()
    {
        isInAction = true;
        Tween? lastTween = null;
        foreach (var plot in Plots)
        {
            plot.Object.SetActive(true);
            // The wait below is as long as this tween, so the plots rise one by one: five take
            // about 0.5 s.
            lastTween = Tween.LocalPosition(plot.Object, PointOf(plot, finalPoint).LocalPosition, FLOATING_UP_DURATION);
            yield return Wait.Seconds(FLOATING_UP_DURATION);
        }
        yield return lastTween;
        Plots.ForEach(static plot => plot.StartRoutine(plot.ShowFloatingUpEffect()));
        UIMgr.instance.PlaySound("sound/dikuai_chushuiwancheng", SoundChannel);
        (isInAction, isHideAllBian) = (false, false);
        // This hides the parent of the yellow edges. ShowAllBian then switches on the edges under
        // it, but they only appear once SetBianHuangMaterial shows the parent.
        SetBianRedMaterial();
        ShowAllBian();
        Map.OnAnimationEnded();
        Events.FireEvent(CommonEventName.SeparateIslandEnd, JsonTree.Create("idu", m_idu));
        Events.FireEvent(CommonEventName.UpdateFireButtonPos, JsonTree.Empty);
        Events.FireEvent(CommonEventName.CreateNPCMonster, JsonTree.Create("mapIduObj", Object));
        GuideActionManager.ForceAddClickRect("island_" + m_idu, fireBtnPoint);
        GlobalManager.instance.guideMgr?.TriggerGuide("SeparateIslandEnd", m_idu);
    }

    private IEnumerator ShowBomEffect()
    {
        UIMgr.instance.PlaySound("sound/dikuai_baozha", SoundChannel);
        var explosion = Map.Object.Need("other/bomEffectNode");
        var follower = explosion.Need<FlowTargetPosition>();
        follower.m_target = renderObj;
        explosion.SetPosition(renderObj.GetPosition() with { Y = 1 });
        yield return XDiKuai.PlayOnce(explosion);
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
        var thrownCount = 0;
        foreach (var plot in Plots)
        {
            var start = PointOf(plot, finalPoint).Position;
            var end = Map.map.Transform.TransformPoint(target + PointOf(plot, breakPoint).LocalPosition);
            // The middle point is halfway between both ends, but paowuxian_y replaces its height:
            // ends at 0 and 2 give 3 by default, not 1.
            Tween.Path(plot.Object, [start, ((start + end) / 2) with { Y = paowuxian_y }, end], ThrowSeconds)
                .Ease(Easing.OutQuart).Manual().Then(() => thrownCount++);
        }
        yield return Wait.Until(() => thrownCount == Plots.Count);
    }

    private IEnumerator Fly2Island2()
    {
        var finalPosition = DiKuaiPosData.diKuaiIndexLocalPositionData[m_idu] + finalPoint.Transform.LocalPosition;
        var landedCount = 0;
        foreach (var plot in Plots)
        {
            var end = Map.map.Transform.TransformPoint(finalPosition + PointOf(plot, finalPoint).LocalPosition);
            Tween.Position(plot.Object, end, FlightSeconds).Ease(Easing.InExpo).Manual().Then(() =>
            {
                plot.StartRoutine(plot.ShowMergeEndEffect());
                // Counts landings, not launches, so the last plot to arrive completes the move.
                if (++landedCount == Plots.Count)
                    OnJoined();
            });
            plot.DelayCall(ThudDelay, static _ => UIMgr.instance.PlaySound("sound/dikuai_zhuangji", SoundChannel));
            yield return Wait.Seconds(FlightInterval);
        }
    }

    private void OnJoined()
    {
        // Only the plots have flown so far. This moves the island itself, which drags them along,
        // and then puts them back on their final points.
        ResetIduUnlockStatePos();
        (isSeparateState, isHideAllBian) = (false, false);
        SetBianHuangMaterial();
        Map.CheckWall();
        Map.OnAnimationEnded();
        // CTOMapDataController answers this with UnlockBuilding if the island has a building slot,
        // and otherwise with UpdateMapView.
        Events.FireEvent(CommonEventName.MergeIslandEnd, JsonTree.Create("idu", m_idu));
    }
}
