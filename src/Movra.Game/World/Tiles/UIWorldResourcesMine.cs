using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// The panel of a resource cell or an alliance's mine. Shows the remaining amount and who is gathering there.
/// </summary>
public class UIWorldResourcesMine() : TilePanel(MAP_TP.RES)
{
    private const int Active = 2, NotGathering = 1, Gathering = 2;

    private static readonly string[] s_sounds = ["click_B6", "click_B3", "click_B4", "click_B5", "harvest_B11"];

    private string resIconName = "";
    private bool isFullyClaimed;

    private JsonTree Detail => data.GetSubJsonTree("mapResDetail") ?? JsonTree.Empty;

    private int RemainingAmount => Detail.GetInt("maxNum");

    private int StartTime => Detail.GetInt("startTime");

    private int EndTime => Detail.GetInt("endTime");

    private bool IsGathering => StartTime >= 1 && Now < EndTime;

    /// <summary>How much of this resource the gathering army can carry.</summary>
    private int Capacity => Detail.GetInt("weight") / ArmyChoice.WeightOf(resIconName);

    public static void Show(JsonTree data) => MapPanels.ShowAt("WorldResourcesMineUI", data);

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.AddClickRect("btn_collecting", xSubObject("CollectBtn"));
        OnTap("DetailBtn", () => UIWorldRuleDetail.Show(data));
        CloseOnTap("PlayerViewBtn", () => UIViewLordInfo.Show(Detail.GetString("uid")));
        CloseOnTap("ReturnBtn", () =>
        {
            World.ReqMarchBackCollet(k, x, y);
            ShowMessage("march_function_3");
        });
        OnMarchTap("CollectBtn", MARCH_TP_COLLECT, () =>
        {
            var (position, mineId) = (CellPosition, Detail.GetString("buildId"));
            CloseUI();
            if (Check(!isFullyClaimed, "msg_collection_failed"))
                UISelectArmyToMarch.ShowCollection(position, RemainingAmount, resIconName, Gather, mineId);

            void Gather(JsonTree formation)
            {
                if (mineId == "")
                    SendMarchToFreeCell(position, MARCH_TP_COLLECT, formation);
                else
                    SendMarch(position, MARCH_TP_COLLECT, formation);
            }
        });
        OnMarchTap("ScoutBtn", MARCH_TP_SCOUT, () => ConfirmWar(Scout));
        OnMarchTap("AttackBtn", MARCH_TP_ATK_PLAYER, () =>
        {
            if (World.CheckCanMarch(x, y, MARCH_TP_ATK_PLAYER))
                ConfirmWar(() => ChooseArmy(MARCH_TP_ATK_PLAYER, MARCH_TP_COLLECT));
        });
    }

    protected override void Fill()
    {
        if (Cell is not { } cell)
        {
            CloseUI();
            return;
        }
        var id = cell.IdNumber();
        var isAllianceMine = WorldController.IsUnionRes((ResType)cell.IdNumber());
        resIconName = WorldController.GetResIcon(id);
        isFullyClaimed = false;
        SetNameByKey($"res_point_{id}", isAllianceMine ? "" : $" Lv.{cell.GetInt("lv")}");
        ShowTile(MapMgr.instance.GetTileIdByBuildType(MAP_TP.RES, id));
        SetSprite("ResIcon", resIconName);
        SetActive("DetailBtn", !isAllianceMine);
        SetActive("UnionResMine", isAllianceMine);

        var buttons = isAllianceMine ? ShowMine(cell) : ShowResource(cell);
        if (!data.ContainsKey("mapResDetail"))
        {
            Log.Error("mapresdeatail null" + data);
            buttons = [];
        }
        ActivateOnly("CollectInfo", buttons);
        GreyOutAbroad("CollectBtn", "ScoutBtn", "AttackBtn");
        SetActive("CollectProgress", buttons.Contains("ReturnBtn"));
        if (buttons.Contains("ReturnBtn"))
            ShowOwnGathering(isAllianceMine ? Detail.GetInt("collectNum") : Math.Min(Capacity, RemainingAmount));

        GlobalManager.instance.guideMgr.TriggerGuide("RegisteredControl", "btn_collecting");
        if (TaskManager.instance.waitTask is { } task && task.IsOfType(TASK_SUB_TYPE.Collection_Res)
            && task.target == $"{(ResType)id}")
            PointAt("CollectBtn", ArrowDirection.BUTTOM);
        if (id >= 1 && id <= s_sounds.Length)
            PlayOpenSound(s_sounds[id - 1]);
    }

    private static string HolderText(string key, string name, string tag) =>
        NameValue(key, name == ""
            ? $"[FF0000]{Text("teleport_function_49")}[-]" : $"[6CD14F]{WithAllianceTag(tag, name)}[-]");

    /// <summary>Shows the state of a resource cell. Returns the names of the buttons to show.</summary>
    private string[] ShowResource(JsonTree cell)
    {
        SetText("Occupy", HolderText("teleport_function_53", cell.GetString("uN"), cell.GetString("gN")));
        ShowRemainingAmount(IsGathering ? [CreateGatherer(Math.Min(Capacity, RemainingAmount))] : [], CloseUI);
        ShowRemainingTime(cell.IdNumber() == (int)ResType.D, "remaining_time");
        return cell.GetString("uN") == "" ? ["CollectBtn"]
            : IsAbroad || cell.GetString("uid") != Lord.uidk
                ? IsAbroad || Union.gid == "" || cell.GetString("gid") != Union.gid
                    ? ["PlayerViewBtn", "ScoutBtn", "AttackBtn"]
                : ["PlayerViewBtn"]
            : StartTime < 1 ? []
            : IsGathering ? ["ReturnBtn"]
            : ["CollectBtn"];
    }

    private string[] ShowMine(JsonTree cell)
    {
        var members = Detail.GetSubJsonTreeList("collectMember");
        var isActive = Detail.GetInt("isActivity") == Active;
        var isOurs = Union.gid != "" && Detail.GetString("createGid") == Union.gid;
        var holderKey = cell.GetString("info.buildId") != "" ? "clan_function_1" : "teleport_function_53";
        SetText("Occupy", HolderText(holderKey, Detail.GetString("gname"), Detail.GetString("gSName")));
        SetSprite("flagIcon", Detail.GetString("gImg"));
        SetText("kingdom", NameValue("Maincity_290", $"{k}"));
        SetText("label_state", isActive ? NameValue("word_gatheredNum", Detail.GetInt("memberNum"))
            : NameValue("ask_36", Text("word_invalid")));
        var isOpen =
            (FlagState)Detail.GetInt("status") is FlagState.FLAG_STATE_CAN_COLLECT or FlagState.FLAG_STATE_COLLECTING;
        SetActive("des", isOurs && isOpen);
        ShowRemainingTime(isOurs && isOpen, "word_DisappearingTime");
        isFullyClaimed = members.Count > 0 && members.Sum(member => member.GetInt64("collectNum")) >= RemainingAmount;
        ShowRemainingAmount(isFullyClaimed && !IsGathering ? [] : members, null);
        if (isFullyClaimed && !IsGathering)
            SetText("ResNum", Text("msg_charge_max"));
        var state = isOurs && !IsAbroad ? Detail.GetInt("groupCollectState") : 0;
        return state == Gathering && IsGathering
            ? ["ReturnBtn"]
            : state is NotGathering or Gathering && isActive ? ["CollectBtn"] : [];
    }

    private JsonTree CreateGatherer(int amount) =>
        JsonTree.Create("collectStartTime", StartTime, "collectEndTime", EndTime, "collectNum", amount);

    private void ShowRemainingAmount(List<JsonTree> gatherers, StdCallbackFunc? onEnd) =>
        xWidget<XCollectResIncrease>("ResNum")
            .StartIncrease(JsonTree.Create("curNum", RemainingAmount, "collectMember", gatherers), onEnd);

    private void ShowRemainingTime(bool expires, string caption)
    {
        var secondsLeft = expires ? Detail.GetInt("clearTime") - Now : 0;
        SetActive("Container_remain_time", secondsLeft > 0);
        SetText("remain_time_des", Text(caption));
        if (secondsLeft > 0)
            CountDown("remain_time", secondsLeft, CloseUI);
    }

    private void ShowOwnGathering(int amount)
    {
        xSubObject("CollectProgress").StartTimer(EndTime - Now, EndTime - StartTime, CloseUI);
        xWidget<XCollectResIncrease>("CurCollectNum").StartIncrease(
            JsonTree.Create("collectMember", new List<JsonTree> { CreateGatherer(amount) }), null);
        SetText("TotalWeight", $"/{Capacity:N0}");
    }
}
