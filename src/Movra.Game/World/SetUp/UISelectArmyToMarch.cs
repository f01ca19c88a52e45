using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>Lets the player put together the army for a march of any type.</summary>
public partial class UISelectArmyToMarch : WorldScreen
{
    private const string HallOfWar = "B27";

    private string emoji = "";

    private MARCH_TP tp => (MARCH_TP)Args.GetInt("tp");

    private JsonTree pos => Args.GetSubJsonTree("pos") ?? JsonTree.Empty;

    private bool IsAuto => tp == MARCH_TYPE_AUTO_COLLECT;

    /// <summary>Whether the army reinforces troops that the player already has in a building or wonder.</summary>
    private bool m_isSupplyMarch => Args.GetBool("isSupplyMarch");

    private int canAddCount => Args.GetInt(m_isSupplyMarch ? "build_remian_limit" : "canAddCount");

    private bool HasCapacityLimit =>
        tp is MARCH_TP_HELP or MARCH_TP_MASS_JOIN or MARCH_TP_GUILD_BUILD or MARCH_TP_BUILD_PUBLISH;

    private bool ShowsLoad => !HasCapacityLimit && tp != MARCH_TP_MASS_PUBLISH;

    private static int RallyLimit => City.GetCurBuildingCfg(HallOfWar)?.GetInt("effect.concentrate_limit") ?? 0;

    private static float LoadFactor => 1 + Buffs.GetTotalBuffValue("10_wt");

    [Callable]
    public void UpdateEmoji(string emoji)
    {
        this.emoji = emoji;
        SetSprite("Emoji", MarchEmoji.SpriteOf(emoji) ?? "btn_lvjiahao");
    }

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.AddClickRect("btn_fight", xSubObject("BattleBtn"));
        GuideActionManager.AddClickRect("btn_quick_select", xSubObject("SelectSoldier"));
        OnTap("BattleBtn", Confirm);
        OnTap("SelectSoldier", FillOrClear);
        OnTap("GemiusPage", UILordGeniusPage.Show);
        OnTap("EmojiBtn", () => UIMarchEmoji.Show(emoji, choice => UpdateEmoji(choice.GetString("emoji"))));
        foreach (var path in (string[])["genius_point", "genius_page"])
            Store.SetPropertyChangeEventListener(path, this,
                _ => NextFrameOnce(nameof(UpdateGenius), _ => UpdateGenius()));
        Player.GetEventController().SetEventListener(CommonEventName.ChangeGeniusName, this, _ => UpdateGenius());
        RedrawOn(OnSoldiersChanged, "soldier_list");
        RedrawOn(OnBuffsChanged, "update_buff", "time_buff");
        BindHeroes();
        BindPresets();
    }

    protected override void Draw()
    {
        if (tp == MARCH_TP_MASS_PUBLISH && RallyLimit <= 0)
        {
            NextFrame(_ => GoToHallOfWar());
            return;
        }
        presetData = Args.GetSubJsonTree("PresetData") ?? [];
        (profileId, selectToPlayHero) = (0, []);
        UpdateEmoji("");
        SetActive("GemiusPage", !IsAuto);
        SetActive("ProfileG", !IsAuto && !ExcludesHeroes && !m_isSupplyMarch);
        ShowMarchInfo();
        InitSoldierList();
        xWidget<ScrollView>("scroll").ResetPosition();
        UpdateSelectToPlayHero(Args.GetSubJsonTree("selectHeros"));
        if (IsAuto)
            SetCounts(m_rows.ConvertAll(row => Args.GetInt("selectSoldier." + row.Id)));
        UpdateGenius();
        GlobalManager.instance.guideMgr.TriggerGuide("EnterView", "view_legion_select");
    }

    private void ShowMarchInfo()
    {
        SetText("title", IsAuto ? Text("word_preset") + Args.GetInt("index") : Text($"march_state_{(int)tp}_1"));
        var isOwnGathering = tp == MARCH_TP_COLLECT && Args.GetString("m_union_building_id") == "";
        var (caption, limit) = tp switch
        {
            MARCH_TP_MASS_PUBLISH => ("rally_function_7", RallyLimit),
            MARCH_TP_BUILD_PUBLISH => ("rally_function_7", canAddCount),
            MARCH_TP_MASS_JOIN or MARCH_TP_GUILD_BUILD => ("mail_function_268", canAddCount),
            MARCH_TP_HELP => ("rally_function_50", canAddCount),
            _ => ("teleport_function_76", 0),
        };
        SetText("troops",
            tp == MARCH_TP_MONSTER ? Text("march_escort", Rules.GetInt("heros_soldiers")) : Text("soldier_limit"));
        SetSprite("TotalWeight/icon", ShowsLoad ? "ziyuanliang" : "icon_zengyuan");
        SetText("TotalWeight/lbl", Text(caption));
        SetText("allWeightLbl", limit);
        SetActive("collection", isOwnGathering);
        if (isOwnGathering)
        {
            SetSprite("res", Args.GetString("res"));
            SetText("resMax", $"/{Args.GetInt("resMax"):N0}");
        }
        var buff = tp switch
        {
            MARCH_TP_TRANSPORT => "10_spd_transport",
            MARCH_TP_COLLECT or MARCH_TYPE_AUTO_COLLECT => "10_spd_collectmarch",
            MARCH_TP_MASS_PUBLISH => "10_spd_mass",
            // Speed bonuses don't apply to monster hunts.
            MARCH_TP_MONSTER => "",
            _ => "10_spd_march",
        };
        SetActive("TotalTime", tp != MARCH_TYPE_SHELTER);
        SetText("bonusTimeLbl", Text(
            "teleport_function_60",
            FormatPercent(Buffs.GetSPDMarchBuff(pos.GetInt("k"), pos.GetInt("x"), pos.GetInt("y"), Union.gid, buff))));
    }

    private void GoToHallOfWar()
    {
        foreach (var screen in (string[])[Screen, "RallyShowUI", "StrongestUnionUI"])
            UIMgr.instance.CloseUI(screen);
        if (City.FindBuild(HallOfWar, false) is { } hall)
            ZhuChengCityController.MoveToBuildIdu(hall, () =>
            {
                UIMgr.instance.CloseUI("ScreenMaskUI");
                ArrowManager.ShowArrowByBuildIds(hall, false);
            });
    }

    private void UpdateGenius()
    {
        var name = Store.GetString("genius_page.genius_name");
        SetText("PageName",
            name != "" ? Markup.Escape(name) : Text("Maincity_273", Store.GetInt("genius_page.current_page")));
        SetActive("tips", Player.Need<LordGeniusController>().geniusNameList.Contains(""));
    }

    /// <summary>Highlights the button that the player should tap next.</summary>
    private void HighlightNextButton()
    {
        var next = selectToPlayHero.IsEmpty && !ExcludesHeroes
            ? "SelectHero"
            : curSoldierCount > 0 ? "BattleBtn" : "SelectSoldier";
        foreach (var button in (string[])["SelectHero", "SelectSoldier", "BattleBtn"])
            SetActive(button + "/light", button == next);
        if (IsMarchingTask)
            DelayCall(0.2f, _ => CheckTask(), "Error From UISelectArmyToMarch.CheckTask, ");
    }

    /// <summary>
    /// Points the task's arrow at the highlighted button. The last one is the button that sends the army.
    /// </summary>
    private void CheckTask()
    {
        var next = Array.Find(["SelectHero", "SelectSoldier", "BattleBtn"],
            button => xSubObject(button + "/light").ActiveSelf)!;
        PointAt(next, ArrowDirection.BUTTOM);
        if (next == "BattleBtn")
            TaskManager.instance.waitTask = null;
    }

    private void Confirm()
    {
        if (IsAuto && !Check(
            curSoldierCount >= AutoCollectController.GetMinSoldier(),
            Text("msg_insuffit_ac4", NumberFormat.Grouped(AutoCollectController.GetMinSoldier()))))
        {
            CloseUI();
            return;
        }
        if (!Check(curSoldierCount >= 1, "teleport_function_64")
            || !Check(tp != MARCH_TP_MONSTER || curSoldierCount >= maxSoldierCount, "dungeon_function_26"))
            return;
        var takesLord = selectToPlayHero.ContainsKey(Lord.lordHero) && Lord.state == LordState.LORD_STATE_NORMAL
            && tp != MARCH_TP_MONSTER;
        var formation = JsonTree.Create(
            "lord", takesLord ? (int)LordState.LORD_STATE_MARCH : 0,
            "hero", selectToPlayHero.Keys.Select(Pair).ToList(),
            "soldier", m_rows.ConvertAll(row => Pair(row.Id, row.Count)));
        if (emoji != "")
            formation["emoji"] = emoji;
        Args.GetUIEventCallback("cb")?.Invoke(formation);
        CloseUI();

        static JsonTree Pair(string key, int value) =>
            JsonTree.Create("k", key, "v", value.ToString(CultureInfo.InvariantCulture));
    }
}
