namespace Movra.Game;

// Sends the requests for the saved team, the fights and their rewards.
public partial class MainlineController
{
    private MainActorController Lord => Object.GetMainActorController();

    /// <param name="cb">Receives the position of each hero by id, or null after an error if <paramref
    /// name="handleError"/> is set.</param>
    public void ViewFormation(int type, Action<JsonTree?> cb, bool handleError) => GlobalManager.requestMgr.Request(
        "AttackAction.viewFormation", JsonTree.Create("type", type),
        (_, _, status, reply) =>
            cb(status == "ok" ? teamCacheForGuaji = reply.GetSubJsonTree("formation.1.order") ?? new JsonTree() : null),
        isHandleError: handleError);

    /// <summary>Asks the server to start a level, then fights the level with the heroes in the reply.</summary>
    public void AttackPreInfo(string levelID, int pkType, int form, int type, JsonTree team,
        StdCallbackFunc? callback) => Request(
            "AttackAction.attackPreInfo",
            JsonTree.Create("index", levelID, "pk_type", pkType, "form", form, "type", type,
                "form_json", team.ToString()), reply =>
                {
                    var (fighters, guardEffects) = (new JsonTree(), new JsonTree());
                    foreach (var hero in reply.GetSubJsonTreeList("campList.1"))
                    {
                        var id = hero.GetString("heroid");
                        fighters[id] = JsonTree.Create(
                            "hero_pos", hero.GetInt("hero_pos"), "heroidu", id, "lv", hero.GetInt("property.lv"),
                            "quality", hero.GetInt("property.quality"), "skills", hero.GetSubJsonTree("skills"));
                        guardEffects.SetSubJsonTree(id + ".guard_hero_effect",
                            hero.GetSubJsonTree("guard_hero_effect"));
                    }
                    teamCacheForGuaji = new JsonTree();
                    foreach (var member in team.Values.OfType<JsonTree>())
                        teamCacheForGuaji[member.GetString("heroidu")] = member.GetInt("hero_pos");
                    UpdateStamina(reply);
                    BattleMgr.instance.MainlineBattle(
                        Store.m_jsonTree, fighters, pkType, levelID, GetLevelCfg(levelID)!, guardEffects,
                        new XEventHandler(RequestLeaveLevel));
                    callback?.Invoke();
                });

    /// <summary>Wins a level several times without a fight. Each win costs a ticket.</summary>
    public void RushDungeon(string levelID, int times, UIEventCallback? cb) =>
        Request("AttackAction.rushDungeon", JsonTree.Create("index", levelID, "type", 1, "times", times), reply =>
        {
            Object.GetZubItemController().RemoveItemData(SweepTicket, times);
            Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.PASS_FB, times);
            foreach (var run in reply.GetSubJsonTreeList("item_list"))
                AddLoot(run, reply);
            UpdateStamina(reply);
            cb?.Invoke(reply);
        });

    public void GetDungeonBossReward(string levelID, UIEventCallback? cb) =>
        Request("AttackAction.getBossReward", JsonTree.Create("index", levelID), reply =>
        {
            var rewards = reply.GetSubJsonTree("reward_list", JsonTree.Empty)!;
            SetDungeonRewardBossData(levelID);
            foreach (var item in JsonTree.ToID_CountArray(rewards))
                UIFlowTip.FlowItem(Vector3.Zero, JsonTree.Create("itemId", item.id, "count", item.count));
            AddLoot(rewards, reply);
            cb?.Invoke(reply);
        });

    private static void Request(string method, JsonTree form, UIEventCallback onReply) =>
        GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) => onReply(reply));

    private void RequestLeaveLevel(XEvent e)
    {
        var levelID = e.ps.GetString("level_info.level_id");
        AttackOver(levelID, 1, 1, e.ps.GetString("result") == "success", e.ps.GetSubJsonTree("replay"), reply =>
        {
            // Uses the server's result, which may differ from the client's.
            if (reply.GetInt("win") != 1)
            {
                UILevelCombatFail.Show(new JsonTree());
                return;
            }
            m_barrierPassRecently = levelID;
            UILevelCombatSuccess.ShowUI(reply);
        });
    }

    private void AttackOver(string levelID, int type, int times, bool isWin, JsonTree? replay, UIEventCallback cb)
    {
        var battleResult = JsonTree.Create("lordUse", new JsonTree(), "replay", replay, "winner", isWin ? 1 : 2);
        GlobalManager.requestMgr.Request(
            "AttackAction.attack1",
            JsonTree.Create("pk_type", "4", "attack_json", battleResult.ToString(), "times", times, "index", levelID,
                "get_c", 1, "type", type),
            (_, _, status, reply) =>
            {
                if (status != "ok")
                {
                    UIMgr.instance.ShowOKMessageBox(status,
                        static () => GlobalManager.instance.currentBattleState?.ReturnToLastUI());
                    return;
                }
                Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.PASS_FB, 1);
                UpdateStamina(reply);
                UpdateHeroes(reply);
                if (reply.GetInt("win") == 1)
                {
                    AddLoot(reply.GetSubJsonTree("item_list", JsonTree.Empty)!, reply);
                    SetLevelPassData(levelID);
                }
                cb(reply);
            },
            isHandleError: true);
    }

    // Sets only the stamina, because the player's level and power are updated from every reply that contains them.
    private void UpdateStamina(JsonTree reply) => Lord.SetStamina(reply.GetInt("stamina"), reply.GetInt("re_st"));

    private void UpdateHeroes(JsonTree reply)
    {
        var heroes = Object.GetHeroController();
        var heroChanges = reply.GetSubJsonTree("hero_list", JsonTree.Empty)!;
        foreach (var id in heroChanges.GetKeys())
        {
            heroes.SetHeroExp(id, heroChanges.GetInt(id + ".exp"));
            heroes.SetHeroLv(id, heroChanges.GetInt(id + ".lv"), heroChanges.GetInt(id + ".sword"));
        }
        foreach (var (key, value) in reply.GetSubJsonTree("summon", JsonTree.Empty)!)
        {
            if (value is not JsonTree hero)
                continue;
            GuideActionManager.s_add_hero_data[key] = hero.ToString();
            PreferenceStore.Current.SetString($"{Lord.uid}_waitSummonHero_{hero.GetString("id")}", hero.ToString());
            heroes.AddHeroData(hero);
        }
    }

    /// <summary>
    /// Adds rewards to the bag, except for those that have already been stored when the reply arrived.
    /// </summary>
    private void AddLoot(JsonTree loot, JsonTree reply)
    {
        var synced = reply.GetSubJsonTreeList("syncItem").ConvertAll(static change => change.GetString("itemId"));
        foreach (var item in JsonTree.ToID_CountArray(loot))
            if (item.id != "lord_exp" && !ZubPropController.IsCurrency(item.id) && !synced.Contains(item.id))
                Object.GetZubItemController().AddItemData(item.id, item.count);
    }
}
