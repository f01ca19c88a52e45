namespace Movra.Game;

// Studies at the institute. The stored level of a technology is raised as soon as its study starts.
public partial class ZubCityController
{
    private const int StudySpeedUp = 7;
    private const string FreeFinish = "msg_code_431";
    private const string TechPath = "techView.tech";

    /// <summary>The levels of the technologies; null when the player has none.</summary>
    public JsonTree? techView => Store.GetSubJsonTree(TechPath);

    public void StudyTech(int tech_type, string tech_id, string build_idu, UIEventCallback? cb)
    {
        var form = CreateStudyForm(tech_type, tech_id, build_idu);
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

    /// <summary>
    /// Finishes a running study at once for diamonds, or studies the technology instantly if no study is running.
    /// </summary>
    public void ImmediatelyStudyTech(int tech_type, string tech_id, string build_idu, UIEventCallback? cb)
    {
        var form = CreateStudyForm(tech_type, tech_id, build_idu);
        form["running"] = Now < CurBuildingData(build_idu).GetInt("end_time") ? 1 : 0;
        Request("BuildingAction.immediatelyStudyTech", form, reply =>
        {
            if (!reply.IsEmpty)
                ImmediatelyInstituteData(form);
            PlayStudyFinishedSound();
            cb?.Invoke(reply);
        });
    }

    /// <summary>Finishes a study for free when little time is left.</summary>
    public void FreeStudyTech(int tech_type, string tech_id, string build_idu, UIEventCallback? cb,
        bool show_message) =>
            Server.Request("BuildingAction.freeTech", CreateStudyForm(tech_type, tech_id, build_idu),
                (_, _, status, reply) =>
            {
                if (status is not ("ok" or FreeFinish))
                {
                    UIMgr.instance.ShowMessage(status);
                    if (status == NotFinishedYet)
                        UpdateInstituteData(reply.GetInt("info.end_time"), build_idu);
                    return;
                }
                if (show_message)
                    UIMgr.instance.ShowMessage(FreeFinish);
                PlayStudyFinishedSound();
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
    /// Returns the first building with a study, running or finished: "build_idu" is its slot, "buildCfg" its record.
    /// Null if there is none.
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

    /// <summary>Whether the running study has so little time left that finishing it is free.</summary>
    public bool TechCanFree() =>
        FindInstitute() is { } institute && institute.GetInt("buildCfg.end_time") - Now is >= 1 and var left
            && left <= Lord.vip_free_time;

    /// <summary>
    /// Returns a tree with a technology's levels under its id, and its category as "tech_type". Empty if the technology
    /// is unknown.
    /// </summary>
    public static JsonTree FindInstituteTechData(string techId)
    {
        foreach (var (category, value) in ConfigManager.GetConfig("kelda_technology") ?? JsonTree.Empty)
            if (value is JsonTree technologies && technologies.GetSubJsonTree(techId) is { } levels)
                return new JsonTree { ["tech_type"] = category, [techId] = levels };
        return new JsonTree();
    }

    public static string FindTechName(string techId) => FindInstituteTechData(techId).GetString(techId + ".0.name_key");

    /// <summary>
    /// Counts the technologies that have at least the given level. A level that is still being studied doesn't count.
    /// </summary>
    public int GetTechCountsByLv(int level) =>
        techView is { } levels
            ? levels.GetKeys().Count(id => levels.GetInt(id) - (TechOnUpgrade(id) ? 1 : 0) >= level)
            : 0;

    /// <summary>Stores a study that has just started.</summary>
    /// <param name="msg">The form that was sent to the server.</param>
    public void AddInstituteData(JsonTree msg, JsonTree data)
    {
        var changes = CreateTechChanges(msg);
        changes[BuildingMember(msg.GetString("build_idu"), "end_time")] = data.GetInt("end_time");
        changes[BuildingMember(msg.GetString("build_idu"), "help")] = 0;
        Store.UpdatePropertySet(changes);
    }

    /// <summary>Stores a study that was finished at once.</summary>
    /// <param name="msg">The form that was sent to the server.</param>
    public void ImmediatelyInstituteData(JsonTree msg)
    {
        var slot = msg.GetString("build_idu");
        if (msg.GetInt("running") == 0)
            Store.UpdatePropertySet(CreateTechChanges(msg));
        UpdateInstituteData(Now, slot);
    }

    public void UpdateInstituteData(string build_idu, JsonTree data) =>
        UpdateInstituteData(data.GetInt("end_time"), build_idu);

    /// <summary>Sets the time when the institute's study ends.</summary>
    public void UpdateInstituteData(int end_time, string build_idu)
    {
        Store.UpdatePropertySet(new JsonTree { [BuildingMember(build_idu, "end_time")] = end_time });
        CheckTechUpgradeOver(build_idu);
    }

    /// <summary>Removes the request for alliance help with a study that has ended.</summary>
    public void CheckTechUpgradeOver(string building_idu)
    {
        if (Now >= CurBuildingData(building_idu).GetInt("end_time"))
            RemoveUnionHelp(HelpResearch, building_idu);
    }

    private static JsonTree CreateStudyForm(int tech_type, string tech_id, string build_idu) =>
        JsonTree.Create("tech_type", tech_type, "tech_id", tech_id, "build_idu", build_idu);

    private static void PlayStudyFinishedSound() =>
        UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Sound2");

    private JsonTree CreateTechChanges(JsonTree msg)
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
