namespace Movra.Game;

// Research at the institute. The stored level of a technology rises as soon as its research starts.
public partial class ZubCityController
{
    private const int ResearchSpeedUp = 7;
    private const string FreeFinish = "msg_code_431";
    private const string TechPath = "techView.tech";

    /// <summary>The levels of the technologies; null when the player has none.</summary>
    public JsonTree? techView => Store.GetSubJsonTree(TechPath);

    /// <summary>Starts to research the next level of a technology.</summary>
    public void StudyTech(int tech_type, string tech_id, string slotId, UIEventCallback? cb)
    {
        var form = CreateResearchForm(tech_type, tech_id, slotId);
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
    /// Finishes the current research at once for diamonds, or researches the technology instantly if there is none.
    /// </summary>
    public void ImmediatelyStudyTech(int tech_type, string tech_id, string slotId, UIEventCallback? cb)
    {
        var form = CreateResearchForm(tech_type, tech_id, slotId);
        form["running"] = Now < CurBuildingData(slotId).GetInt("end_time") ? 1 : 0;
        Request("BuildingAction.immediatelyStudyTech", form, reply =>
        {
            if (!reply.IsEmpty)
                ImmediatelyInstituteData(form);
            PlayResearchFinishedSound();
            cb?.Invoke(reply);
        });
    }

    /// <summary>Finishes research for free when little time is left.</summary>
    public void FreeStudyTech(int tech_type, string tech_id, string slotId, UIEventCallback? cb,
        bool show_message) =>
            Server.Request("BuildingAction.freeTech", CreateResearchForm(tech_type, tech_id, slotId),
                (_, _, status, reply) =>
            {
                if (status is not ("ok" or FreeFinish))
                {
                    UIMgr.instance.ShowMessage(status);
                    if (status == NotFinishedYet)
                        UpdateInstituteData(reply.GetInt("info.end_time"), slotId);
                    return;
                }
                if (show_message)
                    UIMgr.instance.ShowMessage(FreeFinish);
                PlayResearchFinishedSound();
                UpdateInstituteData(Now, slotId);
                cb?.Invoke(reply);
            }, isHandleError: true);

    /// <summary>Uses items that speed up the research at the institute.</summary>
    public void AccelTechnology(string item_id, int count, string slotId, int type, XUIEventCallback? cb) =>
        Object.GetZubItemController().UseBuildingSpeedItems(slotId, item_id, count, ResearchSpeedUp, reply =>
        {
            UpdateInstituteData(slotId, reply);
            cb?.Callback(reply);
        }, type);

    /// <summary>
    /// Returns the first building with research, running or finished: "build_idu" is its slot, "buildCfg" its record.
    /// Null if there is none.
    /// </summary>
    public JsonTree? FindInstitute()
    {
        var (slotId, entry) =
            Buildings.FirstOrDefault(static building => building.Entry.GetString("tech_id").Length > 0);
        return entry is null ? null : JsonTree.Create("build_idu", slotId, "buildCfg", entry);
    }

    /// <summary>Whether the institute is researching a technology.</summary>
    public bool TechOnUpgrade(string techID) =>
        GetBuildById(EnumBuildName.Institute) is { } institute
            && institute.GetString("tech_id") == techID
            && Now < institute.GetInt("end_time");

    /// <summary>Whether the current research has so little time left that finishing it is free.</summary>
    public bool TechCanFree() =>
        FindInstitute() is { } institute && institute.GetInt("buildCfg.end_time") - Now is >= 1 and var secondsLeft
            && secondsLeft <= Lord.vip_free_time;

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
    /// Counts the technologies that have at least the given level. A level that is still being researched doesn't
    /// count.
    /// </summary>
    public int GetTechCountsByLv(int level) =>
        techView is { } levels
            ? levels.GetKeys().Count(id => levels.GetInt(id) - (TechOnUpgrade(id) ? 1 : 0) >= level)
            : 0;

    /// <summary>Stores research that has just started.</summary>
    /// <param name="form">The form that was sent to the server.</param>
    public void AddInstituteData(JsonTree form, JsonTree reply)
    {
        var changes = CreateTechChanges(form);
        changes[BuildingMember(form.GetString("build_idu"), "end_time")] = reply.GetInt("end_time");
        changes[BuildingMember(form.GetString("build_idu"), "help")] = 0;
        Store.UpdatePropertySet(changes);
    }

    /// <summary>Stores research that was finished at once.</summary>
    /// <param name="form">The form that was sent to the server.</param>
    public void ImmediatelyInstituteData(JsonTree form)
    {
        var slotId = form.GetString("build_idu");
        if (form.GetInt("running") == 0)
            Store.UpdatePropertySet(CreateTechChanges(form));
        UpdateInstituteData(Now, slotId);
    }

    public void UpdateInstituteData(string slotId, JsonTree reply) =>
        UpdateInstituteData(reply.GetInt("end_time"), slotId);

    /// <summary>Sets the time when the institute's research ends.</summary>
    public void UpdateInstituteData(int endTime, string slotId)
    {
        Store.UpdatePropertySet(new JsonTree { [BuildingMember(slotId, "end_time")] = endTime });
        CheckTechUpgradeOver(slotId);
    }

    /// <summary>Removes the request for alliance help with research that has ended.</summary>
    public void CheckTechUpgradeOver(string slotId)
    {
        if (Now >= CurBuildingData(slotId).GetInt("end_time"))
            RemoveUnionHelp(HelpResearch, slotId);
    }

    private static JsonTree CreateResearchForm(int tech_type, string tech_id, string slotId) =>
        JsonTree.Create("tech_type", tech_type, "tech_id", tech_id, "build_idu", slotId);

    private static void PlayResearchFinishedSound() =>
        UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Sound2");

    private JsonTree CreateTechChanges(JsonTree form)
    {
        var (techId, slotId) = (form.GetString("tech_id"), form.GetString("build_idu"));
        var level = Store.GetInt($"{TechPath}.{techId}") + 1;
        return new JsonTree
        {
            [$"{TechPath}.{techId}"] = level,
            [BuildingMember(slotId, "tech_id")] = techId,
            [BuildingMember(slotId, "tech_lv")] = level,
        };
    }
}
