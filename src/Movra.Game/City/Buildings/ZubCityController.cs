namespace Movra.Game;

/// <summary>The city's buildings and building queues.</summary>
public class ZubCityController : XActorBehaviour
{
    /// <summary>Notes a change of a building queue while the server looks for faults in its times.</summary>
    public void SetBuildQueueLog(JsonTree jst, int index, string path)
    {
        if (Object.GetPropController()?.GetInt("debug_time") != 1)
            return;
        var (building, start, time) = (jst.GetString("build_idu"), jst.GetInt("start_time"), jst.GetInt("time"));
        Log.Info($"queue {index} build_idu:{building} start_time:{start} time:{time} now:{TimeMgr.instance.GetTimeStamp()} path:{path}");
    }
}
