namespace Movra.Game;

/// <summary>Sums up the buffs that features apply.</summary>
public class ZubBuffController : XActorBehaviour
{
    private const string UnionTechTimer = "union_tech_buff";

    /// <summary>Waits for the end of the alliance's research, when there is any.</summary>
    public void UpdateUnionTechBuff()
    {
        var end = Object.GetPropController()!.GetInt("group_tech_update.eTime");
        if (end > TimeMgr.instance.GetTimeStamp())
            TimerMgr.instance.SetEndTimeTimer(this, UnionTechTimer, end, UpdateUnionTechBuff);
        else
            TimerMgr.instance.RemoveTimer(UnionTechTimer);
    }
}
