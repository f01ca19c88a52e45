namespace Movra.Game;

// The alliance's technologies, which the property store contains as "groupTech".
public partial class ZubUnionController
{
    public const int DonateResources = 1, DonateDiamonds = 2;

    private const string TechPath = "groupTech.";

    public JsonTree groupTech => Store.GetSubJsonTree("groupTech") ?? JsonTree.Empty;

    public static void ReqDonateRank(string type, UIEventCallback cb) =>
        Request("RankingAction.donateRank", JsonTree.Create("type", type), cb);

    public int GetTechPointById(string techid) => groupTech.GetInt($"tech_list.{techid}.exp");

    public int GetTechEnergyById(string techid) => groupTech.GetInt($"tech_list.{techid}.energy");

    public int GetGroupResById(string id) => groupTech.GetInt("group_res." + id);

    /// <summary>
    /// Returns the level that is in effect. During an upgrade, the server already stores the next level.
    /// </summary>
    public int GetTechLvById(string techid) =>
        groupTech.GetInt($"tech_list.{techid}.lv") - (IsUpgrading(techid) ? 1 : 0);

    public bool IsUpgrading(string techid) =>
        groupTech.GetString("up_tech_id") == techid && Now < groupTech.GetInt("up_tech_time");

    public bool IsSkillActive(string techid) =>
        groupTech.GetString("skill_id") == techid && Now < groupTech.GetInt("skill_end_time");

    public bool IsRecommended(string techid, bool asSkill) =>
        groupTech.GetString("re_tech_id") == techid && groupTech.GetInt("re_tech_type") == 2 == asSkill;

    public void ReqTechView(UIEventCallback? cb, bool fireEvent) => Request("GroupAction.techView", [], cb, reply =>
    {
        if (fireEvent)
            Store.UpdatePropertySet(new JsonTree { ["groupTech"] = reply });
        else
            Store.SetSubJsonTree("groupTech", reply, fireEvent: false);
    }, showLoading: false);

    public void ReqTechUpgrade(string tech_id, string tech_type, UIEventCallback? cb) =>
        Request("GroupAction.techUpgrade", JsonTree.Create("tech_id", tech_id, "tech_type", tech_type), cb, reply =>
        {
            StoreTechValues(reply, "group_score", "up_tech_time");
            Store.SetString(TechPath + "up_tech_id", tech_id, fireEvent: false);
            Store.SetInt($"{TechPath}tech_list.{tech_id}.lv", reply.GetInt("up_tech_lv"), fireEvent: false);
            Store.SetSubJsonTree(TechPath + "group_res", reply.GetSubJsonTree("group_res"), fireEvent: false);
        });

    /// <param name="tag_type">The tab from which the player donates. A donation adds energy on the skills tab, and
    /// points on the others.</param>
    public void ReqTechDoDonate(int currency, string tech_id, string tag_type, UIEventCallback? cb)
    {
        var gain = tag_type == UnionTechUtil.SkillType ? "energy" : "exp";
        var form = JsonTree.Create(
            "type", currency, "tech_id", tech_id, "d_type", gain == "energy" ? "2" : "1",
            "tech_type", UnionTechUtil.GetTypeById(tech_id));
        Request("GroupAction.doDonate", form, cb, reply =>
        {
            Store.SetInt(TechPath + "donate_num", reply.GetInt("donate_num"));
            StoreTechValues(reply, "d_donate_num", "donate_last_time", "group_gold", "group_score");
            Store.SetInt("group.group_gold", reply.GetInt("group_gold"), fireEvent: false);
            Store.SetInt($"{TechPath}tech_list.{tech_id}.{gain}", reply.GetInt(gain));
            UIMgr.instance.PlaySound("sound/union_tech_donate", "Voice_Sound2");
            Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.UNION_TECHNOLOG, 1);
        });
    }

    public void ReqSetRecommendTech(string tech_id, string tech_type, string re_tech_type, UIEventCallback? cb) =>
        Request(
        "GroupAction.setRecommendTech",
        JsonTree.Create("re_tech_type", re_tech_type, "tech_id", tech_id, "tech_type", tech_type), cb,
        _ => Store.UpdatePropertySet(
            new JsonTree { [TechPath + "re_tech_id"] = tech_id, [TechPath + "re_tech_type"] = re_tech_type }));

    public void ReqSetGroupSkill(string tech_id, string tech_type, UIEventCallback? cb) =>
        Request("GroupAction.setGroupSkill", JsonTree.Create("tech_id", tech_id, "tech_type", tech_type), cb, reply =>
        {
            Store.SetString(TechPath + "skill_id", tech_id, fireEvent: false);
            StoreTechValues(reply, "group_energy", "skill_end_time", "skill_cd_time", "skill_lv");
        });

    private void StoreTechValues(JsonTree reply, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            Store.SetInt(TechPath + key, reply.GetInt(key), fireEvent: false);
    }
}
