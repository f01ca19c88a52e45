namespace Movra.Game;

/// <summary>The gateway of all requests of the world map.</summary>
public class WorldController : XActorBehaviour
{
    public List<JsonTree> WonderList { get; private set; } = [];

    public void SetWonderInfo(JsonTree data) => WonderList = data.GetSubJsonTreeList("list");

    /// <summary>The login tells how long the ancient realm's events still last; from then on their ends count.</summary>
    public void UpdateBigEventEndTime()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        foreach (var value in Object.GetPropController()!.GetSubJsonTree("ancientView.eventsView")?.Values ?? [])
            if (value is JsonTree entry)
                entry["endTime"] = entry.GetInt("last_time") + now;
    }

    /// <summary>Finds out whether the player stands in the ancient realm, and whether he belongs to it.</summary>
    public void UpdateAncientState()
    {
    }
}
