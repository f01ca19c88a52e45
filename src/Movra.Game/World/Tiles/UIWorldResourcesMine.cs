using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>A resource on the map, or an alliance's mine: what is left, who gathers there and how far he is.</summary>
public class UIWorldResourcesMine() : TilePanel(MAP_TP.RES)
{
    private const int Active = 2, NotGathering = 1, Gathering = 2;

    private static readonly string[] s_sounds = ["click_B6", "click_B3", "click_B4", "click_B5", "harvest_B11"];

    private string resIconName = "";
    private bool hasChargeFull;

    private JsonTree Detail => data.GetSubJsonTree("mapResDetail") ?? JsonTree.Empty;

    private int Left => Detail.GetInt("maxNum");

    private int Begin => Detail.GetInt("startTime");

    private int End => Detail.GetInt("endTime");

    private bool IsUnderWay => Begin >= 1 && Now < End;

    /// <summary>What the gathering army can carry of this resource.</summary>
    private int Load => Detail.GetInt("weight") / ArmyChoice.WeightOf(resIconName);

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
        OnMarch("CollectBtn", MARCH_TP_COLLECT, () =>
        {
            var (place, mine) = (Place, Detail.GetString("buildId"));
            CloseUI();
            if (Check(!hasChargeFull, "msg_collection_failed"))
                UISelectArmyToMarch.ShowCollection(place, Left, resIconName, Gather, mine);

            void Gather(JsonTree formation)
            {
                if (mine == "")
                    MarchToFree(place, MARCH_TP_COLLECT, formation);
                else
                    March(place, MARCH_TP_COLLECT, formation);
            }
        });
        OnMarch("ScoutBtn", MARCH_TP_SCOUT, () => UIWarFever.Check(() => ConfirmShieldLoss(Scout)));
        OnMarch("AttackBtn", MARCH_TP_ATK_PLAYER, () =>
            UIWarFever.Check(k, x, y, () => ConfirmShieldLoss(() => ChooseArmy(MARCH_TP_ATK_PLAYER, MARCH_TP_COLLECT)),
                MARCH_TP_ATK_PLAYER));
    }

    protected override void Fill()
    {
        if (Cell is not { } cell)
        {
            CloseUI();
            return;
        }
        var id = cell.IdNumber();
        var isShared = WorldController.IsUnionRes((ResType)cell.IdNumber());
        resIconName = WorldController.GetResIcon(id);
        hasChargeFull = false;
        NameByKey($"res_point_{id}", isShared ? "" : $" Lv.{cell.GetInt("lv")}");
        ShowTile(MapMgr.instance.GetTileIdByBuildType(MAP_TP.RES, id));
        SetSprite("ResIcon", resIconName);
        SetActive("DetailBtn", !isShared);
        SetActive("UnionResMine", isShared);

        var buttons = isShared ? ShowMine(cell) : ShowResource(cell);
        if (!data.ContainsKey("mapResDetail"))
        {
            Log.Error("mapresdeatail null" + data);
            buttons = [];
        }
        ActivateOnly("CollectInfo", buttons);
        GreyAbroad("CollectBtn", "ScoutBtn", "AttackBtn");
        SetActive("CollectProgress", buttons.Contains("ReturnBtn"));
        if (buttons.Contains("ReturnBtn"))
            ShowOwnGathering(isShared ? Detail.GetInt("collectNum") : Math.Min(Load, Left));

        GlobalManager.instance.guideMgr.TriggerGuide("RegisteredControl", "btn_collecting");
        if (TaskManager.instance.waitTask is { } task && task.Is(TASK_SUB_TYPE.Collection_Res)
            && task.target == $"{(ResType)id}")
            PointAt("CollectBtn", ArrowDirection.BUTTOM);
        if (id >= 1 && id <= s_sounds.Length)
            PlayOpenSound(s_sounds[id - 1]);
    }

    private static string Holder(string key, string name, string tag) =>
        NameValue(key, name == "" ? $"[FF0000]{Text("teleport_function_49")}[-]" : $"[6CD14F]{Tagged(tag, name)}[-]");

    /// <summary>Gives the buttons that fit.</summary>
    private string[] ShowResource(JsonTree cell)
    {
        SetText("Occupy", Holder("teleport_function_53", cell.GetString("uN"), cell.GetString("gN")));
        RunDown(IsUnderWay ? [Gatherer(Math.Min(Load, Left))] : [], CloseUI);
        ShowEnd(cell.IdNumber() == (int)ResType.D, "remaining_time");
        return cell.GetString("uN") == "" ? ["CollectBtn"]
            : IsAbroad || cell.GetString("uid") != Lord.uidk
                ? IsAbroad || Union.gid == "" || cell.GetString("gid") != Union.gid
                    ? ["PlayerViewBtn", "ScoutBtn", "AttackBtn"]
                : ["PlayerViewBtn"]
            : Begin < 1 ? []
            : IsUnderWay ? ["ReturnBtn"]
            : ["CollectBtn"];
    }

    private string[] ShowMine(JsonTree cell)
    {
        var members = Detail.GetSubJsonTreeList("collectMember");
        var isActive = Detail.GetInt("isActivity") == Active;
        var isOurs = Union.gid != "" && Detail.GetString("createGid") == Union.gid;
        var holderKey = cell.GetString("info.buildId") != "" ? "clan_function_1" : "teleport_function_53";
        SetText("Occupy", Holder(holderKey, Detail.GetString("gname"), Detail.GetString("gSName")));
        SetSprite("flagIcon", Detail.GetString("gImg"));
        SetText("kingdom", NameValue("Maincity_290", $"{k}"));
        SetText("label_state", isActive ? NameValue("word_gatheredNum", Detail.GetInt("memberNum"))
            : NameValue("ask_36", Text("word_invalid")));
        var isOpen =
            (FlagState)Detail.GetInt("status") is FlagState.FLAG_STATE_CAN_COLLECT or FlagState.FLAG_STATE_COLLECTING;
        SetActive("des", isOurs && isOpen);
        ShowEnd(isOurs && isOpen, "word_DisappearingTime");
        hasChargeFull = members.Count > 0 && members.Sum(member => member.GetInt64("collectNum")) >= Left;
        RunDown(hasChargeFull && !IsUnderWay ? [] : members, null);
        if (hasChargeFull && !IsUnderWay)
            SetText("ResNum", Text("msg_charge_max"));
        var state = isOurs && !IsAbroad ? Detail.GetInt("groupCollectState") : 0;
        return state == Gathering && IsUnderWay
            ? ["ReturnBtn"]
            : state is NotGathering or Gathering && isActive ? ["CollectBtn"] : [];
    }

    private JsonTree Gatherer(int amount) =>
        JsonTree.Create("collectStartTime", Begin, "collectEndTime", End, "collectNum", amount);

    private void RunDown(List<JsonTree> gatherers, StdCallbackFunc? over) =>
        xWidget<XCollectResIncrease>("ResNum")
            .StartIncrease(JsonTree.Create("curNum", Left, "collectMember", gatherers), over);

    private void ShowEnd(bool canEnd, string caption)
    {
        var left = canEnd ? Detail.GetInt("clearTime") - Now : 0;
        SetActive("Container_remain_time", left > 0);
        SetText("remain_time_des", Text(caption));
        if (left > 0)
            CountDown("remain_time", left, CloseUI);
    }

    private void ShowOwnGathering(int amount)
    {
        xSubObject("CollectProgress").RunTimer(End - Now, End - Begin, CloseUI);
        xWidget<XCollectResIncrease>("CurCollectNum").StartIncrease(
            JsonTree.Create("collectMember", new List<JsonTree> { Gatherer(amount) }), null);
        SetText("TotalWeight", $"/{Load:N0}");
    }
}
