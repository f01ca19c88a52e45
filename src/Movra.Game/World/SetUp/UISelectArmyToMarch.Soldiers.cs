using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// How many soldiers of each kind go.
public partial class UISelectArmyToMarch
{
    // What a preset of auto gathering may ask of a kind, whatever is at home.
    private const int m_AutoSoldierSum = 300000;

    private readonly List<SoldierRow> m_rows = [];
    private bool m_isChoosing;

    /// <summary>Of all kinds.</summary>
    public static int SoldiersAtHome =>
        Store.GetSubJsonTree("soldier_list").Rows().Sum(static kind => kind.Row.GetInt("curnum"));

    private int curSoldierCount => m_rows.Sum(row => row.Count);

    private int maxSoldierCount => Math.Max(0,
        m_isSupplyMarch ? World.GetSupplyTroopsMaxNums(
            canAddCount, Args.GetInt("alreadyArriveNumsMine"), Arrived, JsonTree.Create("hero", selectToPlayHero),
            Args.GetBool("isPublisher"),
            Args.GetInt("wonderId") > 0)
        : tp == MARCH_TP_MONSTER ? selectToPlayHero.Count * Rules.GetInt("heros_soldiers")
        : Math.Min(World.GetDefaultTroopsNums() + World.LedBy(selectToPlayHero),
            IsRoomLimited ? canAddCount : int.MaxValue));

    private int dis => GlobalManager.IS_NEW_MAP
        ? (int)Args.GetFloat("PresetData.distance")
        : ArmyChoice.Distance(Store.GetInt("x"), Store.GetInt("y"), pos);

    private int MarchSeconds => World.GetMarchTime(
        dis, WorldController.GetMarchSpeed(tp, m_rows.Where(row => row.Count > 0).Select(row => row.Id)), tp,
        pos.GetInt("k"), pos.GetInt("x"), pos.GetInt("y"));

    private void InitSoldierList()
    {
        m_rows.Clear();
        var kinds = Store.GetSubJsonTree("soldier_list").Rows()
            .Select(kind => (Id: kind.Row.GetString("soldier_id"), Home: kind.Row.GetInt("curnum")))
            .Where(kind => kind is { Id: not "", Home: > 0 });
        List("list").RefillByName([.. kinds], static kind => kind.Id, (view, kind) =>
        {
            var row = new SoldierRow(kind.Id, kind.Home, view, view.CountSelector());
            view.SetText("SoldierName", TroopRules.Name(kind.Id));
            view.GetWidget<Sprite>("SoldierIcon").SetSpriteName("Rect" + TroopRules.Row(kind.Id).GetString("head"));
            view.GetWidget<Sprite>("SoldierType").SetSpriteName(ZubCityController.GetSoldierTypeSpriteName(kind.Id));
            row.Selector.SetNum(IsAuto ? m_AutoSoldierSum : kind.Home, XNumSelectProcessBar.NumDisplayFormat.Num,
                () => AdjustSolider(row));
            m_rows.Add(row);
        });
        SetActive("tip", m_rows.Count == 0);
        xWidget<Widget>("SelectSoldier").SetGrey(m_rows.Count == 0);
        Choose([]);
    }

    /// <summary>Some come home or fall while the player chooses. What he has chosen stays, as far as it can.</summary>
    private void FollowSoldiers()
    {
        var chosen = m_rows.ToDictionary(static row => row.Id, static row => row.Count);
        InitSoldierList();
        Choose(m_rows.ConvertAll(row => chosen.GetValueOrDefault(row.Id)));
    }

    /// <summary>The row that was changed last gives way.</summary>
    private void AdjustSolider(SoldierRow row)
    {
        if (m_isChoosing)
            return;
        if (curSoldierCount - maxSoldierCount is > 0 and var excess && row.Count > 0)
        {
            HasRoom();
            row.Selector.SetNum(row.Count - excess);
        }
        else
        {
            UpdateSoldier();
        }
    }

    /// <param name="counts">By row; those beyond its end get none.</param>
    private void Choose(List<int> counts)
    {
        m_isChoosing = true;
        foreach (var (index, row) in m_rows.Index())
            row.Selector.SetNum(counts.ElementAtOrDefault(index));
        m_isChoosing = false;
        UpdateSoldier();
    }

    private void UpdateSoldier()
    {
        // Where nobody may go yet, a tap tells why.
        var room = maxSoldierCount is > 0 and var max ? max - curSoldierCount : int.MaxValue;
        foreach (var row in m_rows)
        {
            row.View.SetText("SelfSoldierNum", IsAuto ? row.Home : row.Home - row.Count);
            row.Selector.SetRoom(room);
        }
        var isTooSmall = IsAuto && curSoldierCount < AutoCollectController.GetMinSoldier();
        SetText("allSoldierCountLbl", isTooSmall ? $"[BB0303]{curSoldierCount}" : curSoldierCount);
        SetText("soldierLimitLbl", $"/{maxSoldierCount:N0}");
        if (ShowsLoad)
            SetText("allWeightLbl", (long)Math.Ceiling(m_rows.Sum(row => (double)row.Count * Carries(row))));
        SetText("needTimeLbl", IsAuto ? "" : Clock(curSoldierCount == 0 ? 0 : MarchSeconds));
        UpdateLight();
    }

    /// <summary>How much of the resource one soldier carries.</summary>
    private float Carries(SoldierRow row) =>
        TroopRules.Row(row.Id).GetInt("weight") * LoadFactor / ArmyChoice.WeightOf(Args.GetString("res"));

    private bool HasRoom() => maxSoldierCount > 0
        || Check(tp != MARCH_TP_MONSTER, "dungeon_function_25")
            && Check(tp != MARCH_TP_MASS_JOIN, "rally_function_28");

    private void FillOrClear()
    {
        if (!HasRoom())
            return;
        if (curSoldierCount > 0)
            Choose([]);
        else
            selectQuick();
    }

    private void selectQuick()
    {
        var isBuilding = tp is MARCH_TP_GUILD_BUILD or MARCH_TP_BUILD_PUBLISH && !m_isSupplyMarch
            && (FlagState)Args.GetInt("flagState") is FlagState.FLAG_STATE_BUILDING or FlagState.FLAG_STATE_DAMAGE;
        int? work = isBuilding
            ? Rules.GetInt("union_build_person", int.MaxValue)
            : tp == MARCH_TP_COLLECT ? Args.GetInt("resMax") : null;
        var mine = ConfigManager.Table("union_build").GetInt(Args.GetString("m_union_building_id") + ".p_type");
        var share = (int)MathF.Ceiling(Args.GetFloat("PresetData.collectSpeed") * Rules.GetFloat("collection_limit"));
        if (WorldController.IsUnionRes((ResType)mine) && share > 0 && share < work)
            work = share;
        Choose(ArmyChoice.Quick(m_rows.Select(row => (row.Selector.maxNum, isBuilding ? 1 : Carries(row))),
            maxSoldierCount, work));
    }

    private void selectQuick(JsonTree profile_soldiers)
    {
        Choose(ArmyChoice.Preset(m_rows.ConvertAll(row => (row.Id, row.Home)), profile_soldiers, maxSoldierCount,
            out var isShort));
        if (isShort)
            ShowMessage("msg_preset_adjust");
    }

    private sealed record SoldierRow(string Id, int Home, SceneObject View, XNumSelectProcessBar Selector)
    {
        public int Count => Selector.curNum;
    }
}
