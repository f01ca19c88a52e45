using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Technologies. One under study already has its new level; its effect comes with the end of the study.</summary>
internal sealed partial class Player
{
    public const string Institute = "B19";

    /// <summary>A technology's rows by level, whatever its category.</summary>
    public JsonObject Technology(string tech) =>
        _tables["kelda_technology"].Select(category => category.Value.Tree(tech)).FirstOrDefault(rows => rows != null)
        ?? throw new Refusal("msg_impossible_upgrade");

    /// <summary>Starts a study whose price is paid.</summary>
    public long Study(string idu, string tech, long seconds)
    {
        var building = Building(idu, Institute);
        var level = Data.Int("techView.tech." + tech) + 1;
        Data.Set("techView.tech." + tech, level);
        building["tech_id"] = tech;
        building["tech_lv"] = level;
        building["end_time"] = _now + seconds;
        building["help"] = 0;
        Own.Set("study." + idu, tech);
        FinishStudies();
        return _now + seconds;
    }

    public bool Studies(string idu) => Own.Text("study." + idu).Length > 0;

    public int FinishedTech(string tech) =>
        Data.Int("techView.tech." + tech) - (Own.Need("study").Any(study => study.Value!.ToString() == tech) ? 1 : 0);

    public void FinishStudies()
    {
        var over = Own.Need("study").Select(study => study.Key).Where(idu => Buildings.Number(idu + ".end_time") <= _now).ToList();
        foreach (var idu in over)
        {
            var tech = Own.Text("study." + idu);
            Own.Drop("study." + idu);
            Did(Deed.Study, 1, tech);
        }
        if (over.Count > 0)
            Recount();
    }
}
