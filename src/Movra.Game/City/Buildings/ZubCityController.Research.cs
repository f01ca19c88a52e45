namespace Movra.Game;

// Studies at the institute. A technology has its new level from the start of its study on.
public partial class ZubCityController
{
    private const int StudySpeedUp = 7;
    private const string FreeFinish = "msg_code_431";
    private const string TechPath = "techView.tech";

    /// <summary>The levels of the technologies; null when the player has none.</summary>
    public JsonTree? techView => Store.GetSubJsonTree(TechPath);

    public void StudyTech(int tech_type, string tech_id, string build_idu, UIEventCallback? cb)
    {
        var form = StudyForm(tech_type, tech_id, build_idu);
        Request("BuildingAction.studyTech", form, reply =>
        {
            HelpJoinUnionFlag |= string.IsNullOrEmpty(Group?.GetString("gid"));
            if (!reply.IsEmpty)
                AddInstituteData(form, reply);
            cb?.Invoke(reply);
            Events.FireEvent("Show_Main_Queue_Item_Arrow",
                JsonTree.Create("isShow", true, "type", (int)XQueueItemBase.QueueItemType.Tech));
        });
    }

    /// <summary>Ends a running study for diamonds, or studies the technology at once.</summary>
    public void ImmediatelyStudyTech(int tech_type, string tech_id, string build_idu, UIEventCallback? cb)
    {
        var form = StudyForm(tech_type, tech_id, build_idu);
        form["running"] = Now < CurBuildingData(build_idu).GetInt("end_time") ? 1 : 0;
        Request("BuildingAction.immediatelyStudyTech", form, reply =>
        {
            if (!reply.IsEmpty)
                ImmediatelyInstituteData(form);
            PlayStudied();
            cb?.Invoke(reply);
        });
    }

    /// <summary>Ends a study that is nearly over.</summary>
    public void FreeStudyTech(int tech_type, string tech_id, string build_idu, UIEventCallback? cb,
        bool show_message) =>
            Server.Request("BuildingAction.freeTech", StudyForm(tech_type, tech_id, build_idu), (_, _, error, reply) =>
            {
                if (error is not ("ok" or FreeFinish))
                {
                    UIMgr.instance.ShowMessage(error);
                    if (error == NotYetOver)
                        UpdateInstituteData(reply.GetInt("info.end_time"), build_idu);
                    return;
                }
                if (show_message)
                    UIMgr.instance.ShowMessage(FreeFinish);
                PlayStudied();
                UpdateInstituteData(Now, build_idu);
                cb?.Invoke(reply);
            }, isHandleError: true);

    /// <summary>Uses items that speed up the study at the institute.</summary>
    public void AccelTechnology(string item_id, int count, string build_idu, int type, XUIEventCallback? cb) =>
        Object.GetZubItemController().UseBuildingSpeedItems(build_idu, item_id, count, StudySpeedUp, reply =>
        {
            UpdateInstituteData(build_idu, reply);
            cb?.Callback(reply);
        }, type);

    /// <summary>
    /// The slot where something is or was studied, as "build_idu", and its entry, "buildCfg"; null without one.
    /// </summary>
    public JsonTree? FindInstitute()
    {
        var (slot, entry) = Buildings.FirstOrDefault(static building => building.Entry.GetString("tech_id").Length > 0);
        return entry is null ? null : JsonTree.Create("build_idu", slot, "buildCfg", entry);
    }

    public bool TechOnUpgrade(string techID) =>
        GetBuildById(EnumBuildName.Institute) is { } institute
            && institute.GetString("tech_id") == techID
            && Now < institute.GetInt("end_time");

    /// <summary>Whether the running study can be finished for nothing.</summary>
    public bool TechCanFree() =>
        FindInstitute() is { } institute && institute.GetInt("buildCfg.end_time") - Now is >= 1 and var left
            && left <= Lord.vip_free_time;

    /// <summary>
    /// A technology's levels under its id, and its category as "tech_type"; empty when there is no such technology.
    /// </summary>
    public static JsonTree FindInstituteTechData(string techId)
    {
        foreach (var (category, value) in ConfigManager.GetConfig("kelda_technology") ?? JsonTree.Empty)
            if (value is JsonTree technologies && technologies.GetSubJsonTree(techId) is { } levels)
                return new JsonTree { ["tech_type"] = category, [techId] = levels };
        return new JsonTree();
    }

    public static string FindTechName(string techId) => FindInstituteTechData(techId).GetString(techId + ".0.name_key");

    /// <summary>How many technologies have reached a level; one that is being studied has the level before.</summary>
    public int GetTechCountsByLv(int level) =>
        techView is { } levels
            ? levels.GetKeys().Count(id => levels.GetInt(id) - (TechOnUpgrade(id) ? 1 : 0) >= level)
            : 0;

    /// <summary>A study has begun.</summary>
    /// <param name="msg">What was asked for.</param>
    public void AddInstituteData(JsonTree msg, JsonTree data)
    {
        var changes = RaiseTech(msg);
        changes[BuildingMember(msg.GetString("build_idu"), "end_time")] = data.GetInt("end_time");
        changes[BuildingMember(msg.GetString("build_idu"), "help")] = 0;
        Store.UpdatePropertySet(changes);
    }

    /// <summary>A study was finished at once, or a technology studied in no time.</summary>
    /// <param name="msg">What was asked for.</param>
    public void ImmediatelyInstituteData(JsonTree msg)
    {
        var slot = msg.GetString("build_idu");
        if (msg.GetInt("running") == 0)
            Store.UpdatePropertySet(RaiseTech(msg));
        UpdateInstituteData(Now, slot);
    }

    public void UpdateInstituteData(string build_idu, JsonTree data) =>
        UpdateInstituteData(data.GetInt("end_time"), build_idu);

    /// <summary>Sets the end of the study at the institute.</summary>
    public void UpdateInstituteData(int end_time, string build_idu)
    {
        Store.UpdatePropertySet(new JsonTree { [BuildingMember(build_idu, "end_time")] = end_time });
        CheckTechUpgradeOver(build_idu);
    }

    /// <summary>Forgets the help that was asked for a study that is over.</summary>
    public void CheckTechUpgradeOver(string building_idu)
    {
        if (Now >= CurBuildingData(building_idu).GetInt("end_time"))
            RemoveUnionHelp(HelpResearch, building_idu);
    }

    private static JsonTree StudyForm(int tech_type, string tech_id, string build_idu) =>
        JsonTree.Create("tech_type", tech_type, "tech_id", tech_id, "build_idu", build_idu);

    private static void PlayStudied() => UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Sound2");

    private JsonTree RaiseTech(JsonTree msg)
    {
        var (tech, slot) = (msg.GetString("tech_id"), msg.GetString("build_idu"));
        var level = Store.GetInt($"{TechPath}.{tech}") + 1;
        return new JsonTree
        {
            [$"{TechPath}.{tech}"] = level,
            [BuildingMember(slot, "tech_id")] = tech,
            [BuildingMember(slot, "tech_lv")] = level,
        };
    }
}
