namespace Movra.Game;

/// <summary>Sums up the buffs that features apply.</summary>
public class ZubBuffController : XActorBehaviour
{
    private const string UnionTechTimer = "union_tech_buff";

    /// <summary>Whether the lord has just attacked others and can't hide behind a shield.</summary>
    public bool IsWarFeverState() => GetWarFeverCountDown() > 0;

    public int GetWarFeverCountDown() => Math.Max(0, Object.GetPropController()!.GetInt("crazy_endtime") - TimeMgr.instance.GetTimeStamp());

    /// <summary>How many buffs the city has now.</summary>
    public int GetCityBuffCount()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        var buffs = Object.GetPropController()!.GetSubJsonTree("mainCityBuff.buff_info");
        return (IsWarFeverState() ? 1 : 0) + (buffs?.Count(buff => buff.Value is JsonTree running && running.GetInt("endTime") > now) ?? 0);
    }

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
