using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Choosing how many soldiers of each kind join the army.
public partial class UISelectArmyToMarch
{
    // The maximum of each kind in a formation for auto gathering, no matter how many soldiers are at home.
    private const int MaxAutoSoldiersPerKind = 300000;

    private readonly List<SoldierRow> m_rows = [];
    private bool m_isSettingCounts;

    /// <summary>The number of soldiers of all kinds who are at home.</summary>
    public static int SoldiersAtHome =>
        Store.GetSubJsonTree("soldier_list").Rows().Sum(static kind => kind.Row.GetInt("curnum"));

    private int curSoldierCount => m_rows.Sum(row => row.Count);

    private int maxSoldierCount => Math.Max(0,
        m_isSupplyMarch ? World.GetSupplyTroopsMaxNums(
            canAddCount, Args.GetInt("alreadyArriveNumsMine"), ArrivedHeroes, JsonTree.Create("hero", selectToPlayHero),
            Args.GetBool("isPublisher"),
            Args.GetInt("wonderId") > 0)
        : tp == MARCH_TP_MONSTER ? selectToPlayHero.Count * Rules.GetInt("heros_soldiers")
        : Math.Min(World.GetDefaultTroopsNums() + World.GetArmyLimit(selectToPlayHero),
            HasCapacityLimit ? canAddCount : int.MaxValue));

    private int Distance => GlobalManager.IS_NEW_MAP
        ? (int)Args.GetFloat("PresetData.distance")
        : ArmyChoice.Distance(Store.GetInt("x"), Store.GetInt("y"), pos);

    private int MarchSeconds => World.GetMarchTime(
        Distance, WorldController.GetMarchSpeed(tp, m_rows.Where(row => row.Count > 0).Select(row => row.Id)), tp,
        pos.GetInt("k"), pos.GetInt("x"), pos.GetInt("y"));

    private void InitSoldierList()
    {
        m_rows.Clear();
        var kinds = Store.GetSubJsonTree("soldier_list").Rows()
            .Select(kind => (Id: kind.Row.GetString("soldier_id"), Home: kind.Row.GetInt("curnum")))
            .Where(kind => kind is { Id: not "", Home: > 0 })
            // The strongest come first, because armies are filled in this order. In the data, new kinds come last.
            .OrderByDescending(static kind => TroopTable.Row(kind.Id).GetInt("strength"));
        List("list").RefillByName([.. kinds], static kind => kind.Id, (view, kind) =>
        {
            var row = new SoldierRow(kind.Id, kind.Home, view, view.SetUpCountSelector());
            view.SetText("SoldierName", TroopTable.Name(kind.Id));
            view.GetWidget<Sprite>("SoldierIcon").SetSpriteName("Rect" + TroopTable.Row(kind.Id).GetString("head"));
            view.GetWidget<Sprite>("SoldierType").SetSpriteName(ZubCityController.GetSoldierTypeSpriteName(kind.Id));
            row.Selector.SetNum(IsAuto ? MaxAutoSoldiersPerKind : kind.Home, XNumSelectProcessBar.NumDisplayFormat.Num,
                () => AdjustSolider(row));
            m_rows.Add(row);
        });
        SetActive("tip", m_rows.Count == 0);
        xWidget<Widget>("SelectSoldier").SetGrey(m_rows.Count == 0);
        SetCounts([]);
    }

    /// <summary>
    /// Rebuilds the list when the number of soldiers at home has changed. Keeps the chosen numbers as far as possible.
    /// </summary>
    private void OnSoldiersChanged()
    {
        var chosen = m_rows.ToDictionary(static row => row.Id, static row => row.Count);
        InitSoldierList();
        SetCounts(m_rows.ConvertAll(row => chosen.GetValueOrDefault(row.Id)));
    }

    /// <summary>
    /// Updates the limit, speed and load, for example after the player has switched to another talent page.
    /// </summary>
    private void OnBuffsChanged()
    {
        ShowMarchInfo();
        FitSoldiers();
    }

    /// <summary>Chooses the soldiers again if the army has become too large.</summary>
    private void FitSoldiers()
    {
        if (curSoldierCount > maxSoldierCount)
            ChooseSoldiers();
        else
            UpdateSoldier();
    }

    /// <summary>Called when the number in a row changes. Reduces the number if the army has become too large.</summary>
    private void AdjustSolider(SoldierRow row)
    {
        if (m_isSettingCounts)
            return;
        if (curSoldierCount - maxSoldierCount is > 0 and var excess && row.Count > 0)
        {
            CheckSoldierLimit();
            row.Selector.SetNum(row.Count - excess);
        }
        else
        {
            UpdateSoldier();
        }
    }

    /// <param name="counts">The number of soldiers for each row. Missing numbers count as 0.</param>
    private void SetCounts(List<int> counts)
    {
        m_isSettingCounts = true;
        foreach (var (index, row) in m_rows.Index())
            row.Selector.SetNum(counts.ElementAtOrDefault(index));
        m_isSettingCounts = false;
        UpdateSoldier();
    }

    private void UpdateSoldier()
    {
        // While no soldiers are allowed, the sliders stay enabled, because moving a slider shows the reason.
        var remaining = maxSoldierCount is > 0 and var max ? max - curSoldierCount : int.MaxValue;
        foreach (var row in m_rows)
        {
            row.View.SetText("SelfSoldierNum", IsAuto ? row.AtHome : row.AtHome - row.Count);
            row.Selector.SetMaxIncrease(remaining);
        }
        var isTooSmall = IsAuto && curSoldierCount < AutoCollectController.GetMinSoldier();
        SetText("allSoldierCountLbl", isTooSmall ? $"[BB0303]{curSoldierCount}" : curSoldierCount);
        SetText("soldierLimitLbl", $"/{maxSoldierCount:N0}");
        if (ShowsLoad)
            SetText("allWeightLbl", (long)Math.Ceiling(m_rows.Sum(row => (double)row.Count * GetCapacity(row))));
        SetText("needTimeLbl", IsAuto ? "" : FormatDuration(curSoldierCount == 0 ? 0 : MarchSeconds));
        HighlightNextButton();
    }

    /// <summary>Returns how much of the resource to gather one soldier can carry.</summary>
    private float GetCapacity(SoldierRow row) =>
        TroopTable.Row(row.Id).GetInt("weight") * LoadFactor / ArmyChoice.WeightOf(Args.GetString("res"));

    private bool CheckSoldierLimit() => maxSoldierCount > 0
        || Check(tp != MARCH_TP_MONSTER, "dungeon_function_25")
            && Check(tp != MARCH_TP_MASS_JOIN, "rally_function_28");

    private void FillOrClear()
    {
        if (!CheckSoldierLimit())
            return;
        if (curSoldierCount > 0)
            SetCounts([]);
        else
            ChooseSoldiers();
    }

    private void ChooseSoldiers()
    {
        var isBuilding = tp is MARCH_TP_GUILD_BUILD or MARCH_TP_BUILD_PUBLISH && !m_isSupplyMarch
            && (FlagState)Args.GetInt("flagState") is FlagState.FLAG_STATE_BUILDING or FlagState.FLAG_STATE_DAMAGE;
        int? work = isBuilding
            ? Rules.GetInt("union_build_person", int.MaxValue)
            : tp == MARCH_TP_COLLECT ? Args.GetInt("resMax") : null;
        var mineType = ConfigManager.Table("union_build").GetInt(Args.GetString("m_union_building_id") + ".p_type");
        var gatheringLimit =
            (int)MathF.Ceiling(Args.GetFloat("PresetData.collectSpeed") * Rules.GetFloat("collection_limit"));
        if (WorldController.IsUnionRes((ResType)mineType) && gatheringLimit > 0 && gatheringLimit < work)
            work = gatheringLimit;
        SetCounts(ArmyChoice.ChooseAutomatically(
            m_rows.Select(row => (row.Selector.maxNum, isBuilding ? 1 : GetCapacity(row))),
            maxSoldierCount, work));
    }

    private void ChooseSoldiers(JsonTree profile_soldiers)
    {
        SetCounts(
            ArmyChoice.ChoosePreset(m_rows.ConvertAll(row => (row.Id, row.AtHome)), profile_soldiers, maxSoldierCount,
            out var isMissingSoldiers));
        if (isMissingSoldiers)
            ShowMessage("msg_preset_adjust");
    }

    private sealed record SoldierRow(string Id, int AtHome, SceneObject View, XNumSelectProcessBar Selector)
    {
        public int Count => Selector.curNum;
    }
}
