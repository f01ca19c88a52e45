using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>Shows a monster on the map, with the cost and rewards of hunting it.</summary>
public class UIWorldMonster() : TilePanel(MAP_TP.NPC)
{
    private const int MaxHunts = 10;

    private int m_monsterType => data.GetInt("mapNpcDetail.id");

    private int Level => data.GetInt("mapNpcDetail.lv", 1);

    private JsonTree? monsterCfg => WorldController.GetMonsterCfg(m_monsterType, Level);

    private XPageBtn HuntsSelector => xWidget<XPageBtn>("pageBtn");

    private static int MaxHuntLevel => Store.GetInt("monster_lock_lv", 1);

    public static void Show(JsonTree data) => MapPanels.ShowAt("WorldMonsterUI", data);

    public int GetNeedEnergy(int hunts) =>
        BuffRule.ReduceAndRound((monsterCfg?.GetFloat("single_energy") ?? 0) * hunts,
            Buffs.GetBuffValue("10_consume_energy"));

    protected override void OnStart()
    {
        base.OnStart();
        (HuntsSelector.Max, HuntsSelector.ChangeCb) = (MaxHunts, ShowEnergyCost);
        OnTap("HelpBtn", () => UIWorldMonsterDetail.Show(m_monsterType));
        OnTap("AddActionPower",
            () => UIBuyAndUseEnItem.Show((int)enItemType.ENERGY_ADD, GetNeedEnergy(HuntsSelector.Value), null));
        OnMarchTap("Hunting", MARCH_TP_MONSTER, StartHunting);
        OnTap("Search", () =>
        {
            if (IsAbroad)
                return;
            CloseUI();
            UISearchResPanel.Show(EnumKingdom.TYPE_MONSTER, MaxHuntLevel, null, false, null);
        });
        foreach (var path in (string[])["last_energy", "group"])
            Store.SetPropertyChangeEventListener(path, this, _ => UpdateHuntInfo());
        OnMarchesChanged(UpdateHuntInfo);
    }

    protected override void Draw()
    {
        (HuntsSelector.CanClick, HuntsSelector.Value) = (!IsAbroad, 1);
        base.Draw();
    }

    protected override void Fill()
    {
        PlayOpenSound("click_mw");
        GreyOutAbroad("Hunting", "Search");
        SetActive("Container", monsterCfg != null);
        if (monsterCfg is not { } row)
            return;
        SetNames(Text(row.GetString("name_key")));
        xWidget<XModelPreviewer>("Model").PreviewModel(
            row.GetString("model"), row.GetFloat("model_scale"), new Vector3(0, -45, 0), "", "preview");
        ShowTimeLeft("Existed_time", data.SubTree("mapNpcDetail"));
        var life = Math.Round(data.GetDouble("mapNpcDetail.hp"), 2);
        ShowBar("MonsterHPProgress", (float)life / 100, life.ToString(CultureInfo.InvariantCulture) + "%");
        SetText("MonsterLv", Level);
        List<string> rewards =
            [.. row.GetStringList("reward_show"),
                .. !IsAbroad && IsUnionBossOpen() ? ["HEART_M"] : Array.Empty<string>()];
        List("Rewards").Fill(rewards, static (box, item) => box.Need<XZubViewBox>().SetItem(item, 0, true, true));
        UpdateHuntInfo();
        if (IsHuntingTask && xSubObject("Hunting").ActiveSelf)
            PointAt("Hunting", ArrowDirection.BUTTOM);
    }

    /// <summary>
    /// Whether the event of the alliance's boss is open to the player. Monsters then also drop the item that summons
    /// the boss.
    /// </summary>
    private static bool IsUnionBossOpen()
    {
        if (Store.GetSubJsonTreeList("activityCalendar.data")
            .FindLast(entry => entry.GetString("key") == "BITEFIGHT") is not { } boss
            || boss.GetSubJsonTreeList("activityTime") is not [var period, ..] || period.GetInt("status") != 1)
            return false;
        if (boss.GetInt("exp_time") is var unlockTime && Now < unlockTime)
            return period.GetInt("startTime") >= unlockTime;
        return Store.GetInt("lord.lv") >= boss.GetInt("unLockLevel") && City.castleLevel >= boss.GetInt("unLockBuildLv")
            && boss.GetInt("open") is not (0 or 2);
    }

    private void ShowBar(string bar, float value, string text)
    {
        xWidget<ProgressBar>(bar).Value = value;
        SetText(bar + "/Label", text);
    }

    private void ShowEnergyCost(int hunts) =>
        SetText("ConsumeNum",
            $"[{(Lord.energy < GetNeedEnergy(hunts) ? "EE0000" : "ffe5c4")}]{GetNeedEnergy(hunts)}[-]");

    private void UpdateHuntInfo()
    {
        if (!IsFilled || monsterCfg == null)
            return;
        SetText("MarchTime", FormatDuration(TravelSeconds(data, data.GetInt("distance"), MARCH_TP_MONSTER)));
        SetText("MarchAddition",
            Text("teleport_function_60", FormatPercent(Buffs.GetSPDMarchBuff(k, x, y, Union.gid, ""))));
        SetText("DamageAdition",
            Text("dungeon_function_14", FormatPercent(Buffs.GetAttackMonsterBuff(k, x, y, Union.gid)))
            + "\n" + NameValue("buff_name_10_damage_monster_1",
                FormatPercent(Buffs.GetBuffValue("10_damage_monster_1"))));
        ShowBar("ActionPower", (float)Lord.energy / Lord.maxEnergy, $"{Lord.energy}/{Lord.maxEnergy}");
        SetText("Unlock_Label", Text("dungeon_unlock_tips1", MaxHuntLevel));
        ActivateOnly("bottom", Level > MaxHuntLevel ? ["Unlock_Label", "Search"]
            : World.GetMarchInfoByType(MARCH_TP_MONSTER) != null ? ["Tip"]
            : (string[])["pageBtn", "Hunting"]);
        ShowEnergyCost(HuntsSelector.Value);
    }

    private void StartHunting()
    {
        var hunts = HuntsSelector.Value;
        if (!Check(Lord.energy >= GetNeedEnergy(hunts), "Maincity_78"))
        {
            TaskManager.instance.waitTask = null;
            return;
        }
        ArenaController.ViewNPCFormation(new XUIEventCallback(this, reply =>
            ChooseArmy(MARCH_TP_MONSTER, MARCH_TP_MONSTER, hunts,
                UISelectArmyToMarch.CreateHeroSelection(0, reply.GetStringList("formation")))));
    }
}
