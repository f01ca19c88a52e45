using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player's technologies. During research, the stored level is already the new one, but its effect only begins at the
/// end.
/// </summary>
internal sealed class Institute(Player player)
{
    public const string Type = "B19";

    /// <summary>The times at which the running research ends.</summary>
    public IEnumerable<long> EndTimes =>
        player.ServerData["study"].Members().Select(slot => player.Buildings.Long(slot.Key + ".end_time"));

    private JsonObject RunningResearch => player.ServerData.GetOrAdd("study");

    /// <summary>Returns a technology's table rows by level, whatever its category.</summary>
    public JsonObject RowsOf(string tech) =>
        player.Tables["kelda_technology"].Select(category => category.Value.Tree(tech))
            .FirstOrDefault(rows => rows != null)
        ?? throw new RefusalException("msg_impossible_upgrade");

    /// <summary>Starts research that has been paid for, and returns its end.</summary>
    public long StartResearch(string idu, string tech, long seconds)
    {
        var building = player.Building(idu, Type);
        var level = player.Data.Int("techView.tech." + tech) + 1;
        player.Data.Set("techView.tech." + tech, level);
        building["tech_id"] = tech;
        building["tech_lv"] = level;
        building["end_time"] = player.Now + seconds;
        building["help"] = 0;
        player.ServerData.Set("study." + idu, tech);
        CatchUp();
        return player.Now + seconds;
    }

    public bool IsBusy(string idu) => player.ServerData.Text("study." + idu).Length > 0;

    public int FinishedLevel(string tech) =>
        player.Data.Int("techView.tech." + tech) - (RunningResearch.Any(study => study.Value!.ToString() == tech)
            ? 1 : 0);

    /// <summary>Finishes the research whose time is over.</summary>
    public void CatchUp()
    {
        var finished = RunningResearch.Select(study => study.Key)
            .Where(idu => player.Buildings.Long(idu + ".end_time") <= player.Now).ToList();
        foreach (var idu in finished)
        {
            var tech = player.ServerData.Text("study." + idu);
            player.ServerData.Drop("study." + idu);
            player.CountDeed(Deed.Study, 1, tech);
        }
        if (finished.Count > 0)
            player.Recalculate();
    }
}
