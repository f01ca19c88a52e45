namespace Movra.Game;

/// <summary>
/// Reads and sums up the buffs that the server has granted. Callers round and limit the values themselves.
/// </summary>
public partial class ZubBuffController : XActorBehaviour
{
    private const string UnionTechTimer = "union_tech_buff";

    private PropController Store => Object.GetPropController();

    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>The running city buffs. The keys are the ids of the items that granted them.</summary>
    public JsonTree mainCityBuffInfo => Store.GetSubJsonTree("mainCityBuff.buff_info") ?? new JsonTree();

    public JsonTree login_buff => Store.GetSubJsonTree("login_buff") ?? new JsonTree();

    /// <summary>
    /// Sets a timer that applies the buffs of the alliance's current research when the research ends. Removes the timer
    /// if there is no current research.
    /// </summary>
    public void UpdateUnionTechBuff()
    {
        var end = Store.GetInt("group_tech_update.eTime");
        if (end > Now)
            TimerMgr.instance.SetEndTimeTimer(this, UnionTechTimer, end, ApplyUnionTech);
        else
            TimerMgr.instance.RemoveTimer(UnionTechTimer);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var messages = Object.Need<ZubMsgDispatch>();
        messages.RegisterHandler(ZubMsgNo.ACK_CRAZE_TIME, this, OnWarFeverChanged);
        messages.RegisterHandler(ZubMsgNo.ACK_GROUP_TECH_UPDATE, this, ON_ACK_GROUP_TECH_UPDATE);
        messages.RegisterHandler(ZubMsgNo.ACK_EMBASSY_HELP, this, OnEmbassyHelp);
        messages.RegisterHandler(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, this, OnSyncMapCellInfo);
        messages.RegisterHandler(ZubMsgNo.ACK_EFFECT, this, OnAckEffect);
    }

    private void OnAckEffect(XEvent e)
    {
        foreach (var section in (ReadOnlySpan<string>)["update_buff", "time_buff"])
            if (e.ps.ContainsKey(section))
                Store.UpdatePropertySet(
                    new JsonTree { [section] = JsonTree.ParseReceived(e.ps.GetString(section)) ?? new JsonTree() });
    }

    private void OnWarFeverChanged(XEvent e)
    {
        if (e.ps.GetString("uidk") != Store.GetString("uidk"))
            return;
        Store.SetInt("crazy_endtime", e.ps.GetInt("time"));
        Store.SetInt("crazy_total_time", e.ps.GetInt("totalTime"));
    }

    private void ON_ACK_GROUP_TECH_UPDATE(XEvent e)
    {
        Store.UpdatePropertySet(new JsonTree { ["group_tech_update"] = e.ps.Clone() });
        UpdateUnionTechBuff();
    }

    private void OnEmbassyHelp(XEvent e) => helpFormation = e.ps;

    /// <summary>
    /// Called when the server reports a change of a map cell. Removes the shield from the store if the player's own
    /// city has lost it.
    /// </summary>
    private void OnSyncMapCellInfo(XEvent e)
    {
        if (e.ps.GetSubJsonTree("mapCellData") is not { } cell)
            return;
        var kingdom = cell.GetInt("k");
        var ownKingdom = Object.GetZubPropController().k;
        if (kingdom != ownKingdom)
            Log.Warning($"数据包k与当前k不同，丢弃 1038 ZubBuffController{kingdom} , {ownKingdom}");
        // Cells that the player's armies occupy have his id too.
        else if (cell.CellType() == MAP_TP.CITY && IsPeaceState()
            && cell.GetString("uid") == Object.GetMainActorController().zubUID && cell.GetInt("info.peace") == 0)
            RemovePeaceState();
    }

    private void ApplyUnionTech()
    {
        var tech = Store.GetSubJsonTree("group_tech_update", JsonTree.Empty);
        if (UnionTechUtil.GetTechItem(tech.GetString("id"), tech.GetInt("lv")) is not { } row)
            return;
        var effects = row.GetSubJsonTree("buff_effect", JsonTree.Empty);
        foreach (var (name, _) in effects)
        {
            var key = $"{row.GetString("target_f")}_{name}";
            // Keeps the current value if it is higher: the server may already have added the new effect to other
            // sources of the same buff.
            if (PropertyFormatMgr.IsPercentage(key))
                SetBuffValue(key, Math.Max(GetBuffValue(key), effects.GetFloat(name)));
            else
                SetBuffValue(key, Math.Max(GetBuffValue2(key), effects.GetInt(name)));
        }
    }
}
