namespace Movra.Game;

/// <summary>Lets the player pick the heroes for a march or for the defence of the wall.</summary>
public class UISelectHeroToPlay : WorldScreen
{
    public const string Screen = "SelectHeroToPlayUI";
    private const int ByQuality = 1, ByStars = 2, ByTroops = 3;

    private int m_sortOrder;

    /// <summary>The levels of the chosen heroes by hero id, in the order in which the heroes were chosen.</summary>
    public static JsonTree selectToPlayHero { get; private set; } = [];

    private MARCH_TP tp => (MARCH_TP)Args.GetInt("tp");

    private bool IsAgainstBoss => tp == MARCH_TP.MARCH_TP_BOSS;

    /// <summary>
    /// Whether the player is choosing the heroes who defend the wall. These heroes are saved as a team and don't march.
    /// </summary>
    private bool IsForWall => Args.GetObject("saveCB") is not null;

    private int MaxHeroes =>
        Args.GetInt("heroMaxNums", -1) is >= 0 and var max
            ? Math.Min(max, City.GetHeroMarchLimit())
            : City.GetHeroMarchLimit();

    /// <param name="mayStartEmpty">False selects the best heroes if <paramref name="selectToPlayHero"/> is
    /// empty.</param>
    /// <param name="autoIndex">The number of the preset for auto gathering that the heroes are for.</param>
    public static void Show(bool mayStartEmpty, bool selectLord, JsonTree? selectToPlayHero, MARCH_TP tp,
        int autoIndex) =>
        Open(Screen, "tp", (int)tp, "quick", mayStartEmpty, "selectLord", selectLord, "selectToPlayHero",
            selectToPlayHero,
            "autoIndex",
            autoIndex);

    /// <summary>Opens the screen for a march to a building or wonder where the player already has troops.</summary>
    public static void ShowSupply(
        bool mayStartEmpty, bool selectLord, JsonTree? selectToPlayHero, int heroMaxNums, MARCH_TP tp,
        List<JsonTree> alreadyArrive_hero_list, int lordArrive) => Open(
        Screen, "isSupplyMarch", true, "tp", (int)tp, "quick", mayStartEmpty, "selectLord", selectLord,
        "selectToPlayHero",
        selectToPlayHero, "heroMaxNums", heroMaxNums, "alreadyArrive_hero_list", alreadyArrive_hero_list, "lordArrive",
        lordArrive);

    /// <param name="saveCB">Called when the player confirms. Saves the team that <see cref="GetWallDefTeam"/>
    /// returns.</param>
    public static void ShowUI(List<HeroInfo> heroList, int heroMaxNums, StdCallbackFunc saveCB, int battleType) => Open(
        Screen, "heroMaxNums", heroMaxNums, "saveCB", saveCB, "battle_type", battleType, "selectLord", false,
        "selectToPlayHero",
        UISelectArmyToMarch.CreateHeroSelection(0, heroList.Select(slot => slot.hero.GetString("id")))
            .GetSubJsonTree("hero.hero"));

    public static JsonTree GetWallDefTeam()
    {
        var team = new JsonTree();
        foreach (var (index, hero) in selectToPlayHero.Keys.Index())
            team[$"{index + 1}"] = JsonTree.Create("heroidu", hero, "hero_pos", index + 1);
        return team;
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnHeroesChanged, "heroView.had", "lord.lordState");
        OnTap("SureBtn", Confirm);
        OnTap("ClearHeroBtn", () =>
        {
            selectToPlayHero = [];
            UpdateSelectHero();
        });
        xWidget<XDropList>("popupList").SetInfo(
            [0, ByQuality, ByStars, ByTroops], static row =>
                row.GetSceneObject("cell")!.SetText("name", Text($"hero_order_{row.GetInt("data")}")), row =>
            {
                m_sortOrder = row.GetInt("data");
                SetText("popupList/Text", Text($"hero_order_{m_sortOrder}"));
                UpdateLists();
            });
    }

    protected override void Draw()
    {
        selectToPlayHero = Args.GetSubJsonTree("selectToPlayHero")?.Clone() ?? [];
        if (selectToPlayHero.IsEmpty && !Args.GetBool("quick") && !Args.GetBool("isSupplyMarch"))
            SelectBestHeroes();
        UpdateLists();
        if (IsMarchingTask)
            PointAt("SureBtn", ArrowDirection.BUTTOM);
    }

    private bool IsBusy(JsonTree hero) => hero.GetInt("march") > 0
        || hero.GetString("id") == Lord.lordHero && Lord.state > LordState.LORD_STATE_NORMAL
        || tp == MARCH_TP.MARCH_TYPE_AUTO_COLLECT
            && !Player.Need<AutoCollectController>().CheckHeroCanUse(hero.GetString("id"), Args.GetInt("autoIndex"));

    private int GetMaxSoldiers(JsonTree hero) =>
        tp == MARCH_TP.MARCH_TP_MONSTER ? Rules.GetInt("heros_soldiers") : HeroController.GetHeroArmyLimit(hero);

    private List<JsonTree> GetFreeHeroes() => [.. Heroes.GetOwnHeros(hero => !IsBusy(hero)).OrderByDescending(hero =>
    {
        var score = hero.GetInt("lv") * 1000
            + hero.GetInt("quality") * (m_sortOrder is ByQuality or ByStars ? 10_000_000 : 10)
            + hero.GetInt("star") * (m_sortOrder == ByStars ? 1_000_000 : 1);
        return m_sortOrder == ByTroops ? (GetMaxSoldiers(hero), score) : (score, GetMaxSoldiers(hero));
    })];

    /// <summary>
    /// Selects the best free heroes. Keeps one slot for the lord's own hero if he is free. Limits a monster hunt to the
    /// number of heroes that the soldiers at home can escort.
    /// </summary>
    private void SelectBestHeroes()
    {
        var free = GetFreeHeroes();
        var max = tp == MARCH_TP.MARCH_TP_MONSTER
            ? Math.Clamp(UISelectArmyToMarch.SoldiersAtHome / Rules.GetInt("heros_soldiers"), 1,
                Math.Max(1, MaxHeroes)) : MaxHeroes;
        foreach (var hero in free)
        {
            var isReserved = hero.GetString("id") != Lord.lordHero && !selectToPlayHero.ContainsKey(Lord.lordHero)
                && free.Exists(other => other.GetString("id") == Lord.lordHero);
            if (selectToPlayHero.Count < max - (isReserved ? 1 : 0))
                selectToPlayHero[hero.GetString("id")] = hero.GetInt("lv");
        }
    }

    private void UpdateLists()
    {
        ShowHeroes();
        xWidget<ScrollView>("scroll").ResetPosition();
    }

    /// <summary>
    /// Deselects heroes who are no longer available. Teams for the wall and for auto gathering keep them.
    /// </summary>
    private void OnHeroesChanged()
    {
        if (!IsForWall && tp != MARCH_TP.MARCH_TYPE_AUTO_COLLECT)
            foreach (var hero in Heroes.GetOwnHeros(IsBusy))
                selectToPlayHero.Remove(hero.GetString("id"));
        ShowHeroes();
    }

    private void ShowHeroes()
    {
        var busy = Heroes.GetOwnHeros(IsBusy);
        List("list").Fill(GetFreeHeroes(), (cell, hero) =>
        {
            ShowHero(cell, hero);
            cell.Need("touch").SetListener(() => Toggle(hero.GetString("id")));
        });
        List("MarchList").Fill(busy, ShowHero);
        SetActive("MarchInfo", busy.Count > 0);
        UpdateSelectHero();
    }

    private void ShowHero(SceneObject cell, JsonTree hero)
    {
        cell.Name = hero.GetString("id");
        cell.GetWidget<XHeroHead>("HeroVb").SetHead(hero, true, true, Lord.lordHero, IsBusy(hero));
        cell.SetText("hero_quality", Text(ConfigManager.Table("hero").GetString(cell.Name + ".name")));
        cell.GetWidget<Label>("hero_quality").Color = XColorTable.HeroQualityToColor(hero.GetInt("quality"));
        cell.SetText("SoldierLimit", GetMaxSoldiers(hero));
        cell.GetWidget<XList>("soldierType").Fill(LegionBonuses.GetIcons(hero, IsAgainstBoss).Take(2),
            static (icon, badge) =>
            {
                icon.GetComponent<Button>().SetButtonSpriteName(badge.Icon);
                icon.GetComponent<Button>().SetListener(() => UITip.ShowTextTip(badge.Tip));
            });
    }

    private void Toggle(string id)
    {
        if (!selectToPlayHero.Remove(id) && Check(selectToPlayHero.Count < MaxHeroes, "teleport_function_70"))
            selectToPlayHero[id] = Heroes.GetHeroByID(id)!.GetInt("lv");
        UpdateSelectHero();
    }

    private void UpdateSelectHero()
    {
        foreach (var cell in List("list"))
            cell.GetWidget<XHeroHead>("HeroVb").SetTick(selectToPlayHero.ContainsKey(cell.Object.Name));
        var arrived = Args.GetSubJsonTreeList("alreadyArrive_hero_list").SelectMany(march => march.Keys);
        HeroSlots.Show(xSubObject("SelectList"), arrived.Concat(selectToPlayHero.Keys), id =>
        {
            // Tapping an empty slot adds the next hero from the list.
            var next = id
                ?? GetFreeHeroes().Select(static hero => hero.GetString("id"))
                    .FirstOrDefault(free => !selectToPlayHero.ContainsKey(free));
            if (next is null)
                ShowMessage("choose_hero_tip1");
            else if (id is null || selectToPlayHero.ContainsKey(id))
                Toggle(next);
        });
        var chosen = selectToPlayHero.Keys.Select(Heroes.GetHeroByID).OfType<JsonTree>().ToList();
        xButton("ClearHeroBtn").Enabled = chosen.Count > 0;
        // Lets the player confirm an empty selection for a march, but not for the wall.
        xButton("SureBtn").Enabled = !IsForWall || chosen.Count > 0;
        SetText("more", Text(IsForWall ? "hero_fact_army"
            : tp == MARCH_TP.MARCH_TP_MONSTER ? "march_escort_all" : "march_extra_troops"));
        SetText("SelectSoldierTotal", $"+{chosen.Sum(GetMaxSoldiers):N0}");
        List("Bonuses")
            .Fill(LegionBonuses.Sum(chosen.SelectMany(hero => LegionBonuses.GetBonuses(hero, IsAgainstBoss))),
            static (row, bonus) =>
            {
                row.SetText("name", Text("buff_name_" + bonus.Key));
                row.SetText("value", LegionBonuses.FormatValue(bonus));
            });
    }

    private void Confirm()
    {
        if (Args.GetObject("saveCB") is StdCallbackFunc save)
        {
            // The callback closes the screen only when the team has been saved. If the server refuses the team, the
            // player can change it.
            save();
            return;
        }
        UIMgr.instance.OnEvent(
            UISelectArmyToMarch.Screen, nameof(UISelectArmyToMarch.UpdateSelectToPlayHero),
            UISelectArmyToMarch.CreateHeroSelection(UISelectArmyToMarch.ManualSelection, selectToPlayHero.Keys));
        selectToPlayHero = [];
        CloseUI();
    }
}
