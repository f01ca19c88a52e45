namespace Movra.Game;

/// <summary>
/// Controls auto gathering: for a paid period, the server keeps sending out the player's marches to gather resources.
/// </summary>
public class AutoCollectController : XActorBehaviour
{
    public const int Running = 1, Paused = 2;

    /// <summary>The presets for the marches of auto gathering, by number (from 1).</summary>
    public JsonTree? autoMarch { get; private set; }

    /// <summary>
    /// For each preset and type of soldier: how many the preset needs ("needNum") and gets ("curNum").
    /// </summary>
    public JsonTree? marchSoldier { get; private set; }

    /// <summary>
    /// The soldier tiers that auto gathering may send, or the default tiers until the player has chosen some.
    /// </summary>
    public JsonTree SoldierTiers => Store.GetSubJsonTree("autocollect_list") is { IsEmpty: false } chosen
        ? chosen
        : ConfigManager.Table("kelda_rule").SubTree("ac_soldiers_grade");

    private PropController Store => Object.GetPropController();

    public static int GetMinSoldier() => ConfigManager.Table("kelda_rule").GetInt("ac_soldiers");

    public bool IsAutoing() => Store.GetInt("autocollect") == Running;

    public void ReqAutoView(UIEventCallback? cb) => Request("view", [], cb);

    /// <summary>Ends auto gathering and deletes its settings.</summary>
    public void ReqClean() => Request("clean", [], null);

    /// <summary>Sets the resource that a preset's march gathers.</summary>
    public void ReqSetMarch(int id, ResType res_id, StdCallbackFunc? cb) =>
        Request("setMarch", JsonTree.Create("id", id, "res_id", (int)res_id), _ => cb?.Invoke());

    public void ReqUseCollectItem(string itemId, UIEventCallback? cb) =>
        Request("useItem", JsonTree.Create("itemId", itemId), cb);

    /// <summary>Stops auto gathering if it is running, and otherwise starts it.</summary>
    public void ReqChangeStatus(int currentStatus, UIEventCallback? cb) =>
        Request(currentStatus == Running ? "stop" : "start", [], cb);

    public void ReqSetSoldiersGrade(JsonTree grades, UIEventCallback? cb) =>
        Request("setSoldiersGrade", JsonTree.Create("form_json", grades), cb);

    /// <summary>Whether no other preset uses a hero.</summary>
    public bool CheckHeroCanUse(string heroId, int index) =>
        !autoMarch.Rows()
            .Any(preset => preset.Id != $"{index}" && preset.Row.GetSubJsonTree("hero")?.ContainsKey(heroId) == true);

    /// <summary>Distributes the soldiers at home among the presets, beginning with the first preset.</summary>
    public void UpdateMarchSoldier()
    {
        var available = Store.GetSubJsonTree("soldier_list").Rows().ToDictionary(kind => kind.Id,
            kind => kind.Row.GetInt("curnum"));
        marchSoldier = [];
        for (var preset = 1; preset <= autoMarch?.Count; preset++)
        {
            var wanted = autoMarch.GetSubJsonTree($"{preset}.soldier") ?? JsonTree.Empty;
            var soldiers = new JsonTree();
            foreach (var id in wanted.Keys)
            {
                var assigned = Math.Min(wanted.GetInt(id), available.GetValueOrDefault(id));
                available[id] = available.GetValueOrDefault(id) - assigned;
                soldiers[id] = JsonTree.Create("needNum", wanted.GetInt(id), "curNum", assigned);
            }
            marchSoldier[$"{preset}"] = soldiers;
        }
    }

    /// <summary>
    /// Whether a preset's march is already out or could start: the preset has at least the minimum number of soldiers,
    /// and all of them and its heroes are at home.
    /// </summary>
    public bool CheckMarch(int index)
    {
        var preset = autoMarch?.GetSubJsonTree($"{index}") ?? JsonTree.Empty;
        var heroes = Object.GetHeroController();
        var soldiers = (marchSoldier?.GetSubJsonTree($"{index}")).Rows().Select(kind => kind.Row).ToList();
        return preset.GetInt("run") == 1
            || preset.GetSubJsonTree("hero")?.Keys.Any(id => heroes.GetHeroByID(id)?.GetInt("march") == 1) != true
            && soldiers.TrueForAll(kind => kind.GetInt("curNum") >= kind.GetInt("needNum"))
            && soldiers.Sum(kind => kind.GetInt("needNum")) >= GetMinSoldier();
    }

    private static JsonTree ReadGrades(JsonTree reply)
    {
        var grades = new JsonTree();
        foreach (var (index, grade) in reply.IsSubJsonTree("list") ? [] : reply.GetIntList("list").Index())
            grades[$"{index}"] = grade;
        return reply.IsSubJsonTree("list") ? reply.GetSubJsonTree("list")! : grades;
    }

    private void Request(string action, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("AutoCollectAction." + action, form, (_, _, _, reply) =>
        {
            if (action is "view" or "setMarch" || reply.ContainsKey("data"))
                autoMarch = reply.GetSubJsonTree("data");
            var changes = new JsonTree();
            if (reply.IsSubJsonTree("info"))
                changes["autocollect"] = reply.GetInt("info.status");
            if (action is "view" or "setSoldiersGrade")
                changes["autocollect_list"] = ReadGrades(reply);
            Store.UpdatePropertySet(changes);
            cb?.Invoke(reply);
        });
}
