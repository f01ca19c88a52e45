namespace Movra.Game;

/// <summary>The activities of the kingdom.</summary>
public class ZubKingdomActivityController : XActorBehaviour
{
    /// <summary>Those that run now.</summary>
    public List<JsonTree> m_openActvityData
    {
        get
        {
            var now = TimeMgr.instance.GetTimeStamp();
            var all = Object.GetPropController()!.GetSubJsonTree("kingdomActivity.period")?.Values.OfType<JsonTree>() ?? [];
            return [.. all.Where(row => row.GetInt("open_status") != 0 && row.GetInt("begin_time") <= now && now < row.GetInt("end_time"))];
        }
    }
}
