namespace Movra.Game;

// Handles heroes in teams, marches and battles.
public partial class HeroController
{
    /// <summary>Returns the heroes of a team, ordered from the front row to the back row.</summary>
    /// <param name="team">A tree whose keys are the ids of the team's heroes. <paramref name="player"/> holds the
    /// heroes' data.</param>
    public static List<JsonTree> GetTeamHeros(JsonTree player, JsonTree? team)
    {
        var heroes = (team ?? JsonTree.Empty).GetKeys().Select(id => player.GetSubJsonTree("hero." + id))
            .OfType<JsonTree>().ToList();
        foreach (var hero in heroes)
            hero.prototype = ConfigManager.GetConfig("object", hero.GetString("id"));
        return [.. heroes.OrderBy(GetHeroLineUpType)];
    }

    public static List<List<JsonTree>> GetMultiTeamHeros(JsonTree player, JsonTree? teamlist) =>
        [.. (teamlist ?? JsonTree.Empty).Values.Select(team => GetTeamHeros(player, team as JsonTree))];

    public static List<JsonTree> GetTeamHerosByIDs(List<string> ids, int level) =>
        ids.ConvertAll(id =>
            new JsonTree { ["id"] = id, ["level"] = level, prototype = ConfigManager.GetConfig("object", id) });

    /// <param name="artifacts">The ids of the team's artifacts, by position in the team. <paramref name="actorData"/>
    /// holds the artifacts' data.</param>
    public static JsonTree GetDefenseTeamArtifacts(JsonTree actorData, JsonTree? artifacts)
    {
        var team = new JsonTree();
        if (artifacts is null || artifacts.IsEmpty)
            return team;
        foreach (var position in artifacts.GetKeys())
        {
            if (actorData.GetSubJsonTree("artifact." + artifacts.GetString(position)) is not { } artifact)
                continue;
            artifact.prototype ??= ConfigManager.GetConfig("artifact_" + artifact.GetString("sub_type"),
                artifact.GetString("id"));
            team[position] = artifact;
        }
        team.frozen = true;
        return team;
    }

    /// <summary>Requests the march presets, and updates which of the player's heroes are marching.</summary>
    /// <param name="pos">The "x" and "y" of the march's target, in the kingdom of the player's castle.</param>
    public void ReqHeroMarchList(JsonTree pos, UIEventCallback? cb) =>
        ReqHeroMarchList(cb,
            JsonTree.Create("k", Object.GetZubPropController().k, "x", pos.GetInt("x"), "y", pos.GetInt("y")));

    public void ReqHeroMarchList(int k, int x, int y, UIEventCallback? cb, MARCH_TP tp) =>
        ReqHeroMarchList(cb, JsonTree.Create("k", k, "x", x, "y", y, "tp", (int)tp));

    public void ReqMarchReName(int id, string name, UIEventCallback? cb) =>
        Request("setMarchProfileName", JsonTree.Create("id", id, "name", name), cb);

    /// <summary>Saves a march preset, or clears it if <paramref name="isClear"/> is 1.</summary>
    public void SetHeroMarchProfile(
        int id, List<string>? heroList, JsonTree? soliderList, int isClear, UIEventCallback? cb, bool show_message)
    {
        var form = JsonTree.Create(
            "id", id, "heroList", Ostrel.SerializeObject(heroList ?? []), "soliderList", soliderList ?? new JsonTree(),
            "isClear", isClear);
        if (heroList?.Contains(Lord.lordHero) == true)
            form["lord"] = Lord.lordHero;
        Request("setHeroMarchProfile", form, reply =>
        {
            if (show_message)
                UIMgr.instance.ShowMessage("word_saveComplete");
            cb?.Invoke(reply);
        });
    }

    private void ReqHeroMarchList(UIEventCallback? cb, JsonTree form) => Request("heroMarchList", form, reply =>
    {
        foreach (var (id, state) in reply.GetSubJsonTree("hero_list") ?? JsonTree.Empty)
            GetHeroServerDataByID(id)?.SetInt("march", (state as JsonTree)?.GetInt("march") ?? 0);
        Store.UpdatePropertySet(new JsonTree { [HadPath] = ownHero });
        cb?.Invoke(reply);
    });
}
