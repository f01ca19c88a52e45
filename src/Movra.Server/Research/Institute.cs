using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The institutes: the buildings in which a player researches technologies. During research, the stored level is
/// already the new one, but its effect only begins at the end.
/// </summary>
internal sealed class Institute(Player player)
{
    public const string BuildingType = "B19";

    /// <summary>The end times of all running research.</summary>
    public IEnumerable<long> EndTimes =>
        player.ServerData["study"].Members().Select(slot => player.Buildings.Long(slot.Key + ".end_time"));

    private JsonObject RunningResearch => player.ServerData.GetOrAdd("study");

    /// <summary>Returns a technology's table rows by level, whatever its category.</summary>
    public JsonObject RowsOf(string tech) =>
        player.Tables["kelda_technology"].Select(category => category.Value.Tree(tech))
            .FirstOrDefault(rows => rows != null)
        ?? throw new RefusalException("msg_impossible_upgrade");

    /// <summary>Starts research and returns its end. The caller has charged the price.</summary>
    public long StartResearch(string slotId, string tech, long seconds)
    {
        var building = player.GetBuilding(slotId, BuildingType);
        var level = player.Data.Int("techView.tech." + tech) + 1;
        player.Data.Set("techView.tech." + tech, level);
        building["tech_id"] = tech;
        building["tech_lv"] = level;
        building["end_time"] = player.Now + seconds;
        building["help"] = 0;
        player.ServerData.Set("study." + slotId, tech);
        CatchUp();
        return player.Now + seconds;
    }

    public bool IsBusy(string slotId) => player.ServerData.Text("study." + slotId).Length > 0;

    public int FinishedLevel(string tech) =>
        player.Data.Int("techView.tech." + tech) - (RunningResearch.Any(research => research.Value!.ToString() == tech)
            ? 1 : 0);

    /// <summary>Completes all research whose time is over.</summary>
    public void CatchUp()
    {
        var finished = RunningResearch.Select(research => research.Key)
            .Where(slotId => player.Buildings.Long(slotId + ".end_time") <= player.Now).ToList();
        foreach (var slotId in finished)
        {
            var tech = player.ServerData.Text("study." + slotId);
            player.ServerData.Drop("study." + slotId);
            player.CountDeed(Deed.Research, 1, tech);
        }
        if (finished.Count > 0)
            player.Recalculate();
    }
}
