namespace Movra.Game;

/// <summary>The city's buildings and building queues.</summary>
public class ZubCityController : XActorBehaviour
{
    /// <summary>The city's wall with its traps; null before it was first asked for.</summary>
    public JsonTree? Wall_data => Object.GetPropController()?.GetSubJsonTree("wall_data");

    /// <summary>The traps that are being made, or null.</summary>
    public JsonTree? GetTrapdata => Wall_data?.GetSubJsonTree("train_data");

    /// <summary>The sprite of a resource by its code; empty for what is no resource.</summary>
    public static string ResNameToResIcon(string code) => code is "W" or "S" or "I" or "R" or "G" or "D" ? code : "";

    /// <summary>The queue entry of a building's place while it is being built or upgraded, or null.</summary>
    public JsonTree? TryGetBuildOnUpgradeQueenData(string build_idu) =>
        Object.GetPropController()?.GetSubJsonTree("maincity.queue")?.Select(static entry => entry.Value).OfType<JsonTree>()
            .FirstOrDefault(entry => build_idu.Length > 0 && entry.GetString("build_idu") == build_idu && entry.GetInt("time") > TimeMgr.instance.GetTimeStamp());

    /// <summary>Notes a change of a building queue while the server looks for faults in its times.</summary>
    public void SetBuildQueueLog(JsonTree jst, int index, string path)
    {
        if (Object.GetPropController()?.GetInt("debug_time") != 1)
            return;
        var (building, start, time) = (jst.GetString("build_idu"), jst.GetInt("start_time"), jst.GetInt("time"));
        Log.Info($"queue {index} build_idu:{building} start_time:{start} time:{time} now:{TimeMgr.instance.GetTimeStamp()} path:{path}");
    }
}
