/*
 * Plays the late parts of the game through the client's controllers and requests, and moves only
 * what has no quick route, such as battles and task counts, straight to its result. DevelopPlayer
 * calls these methods last, when the lord's level and the stock of goods are already high. What
 * can't be reached is added to _unreached or checked with Expect. The open-ended loops compare the
 * state before and after a step and stop when nothing has changed, so a refused request can't keep
 * them running.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

// Wins the campaign, raises the player's family and finishes the growth tasks.
public sealed partial class ReachableContentTests
{
    private LoverController Lovers => Player.Need<LoverController>();

    /// <summary>
    /// Wins all normal and elite levels of the campaign in order, by reporting victories without a fight.
    /// </summary>
    private void WinCampaign()
    {
        var campaign = Player.GetMainlineController();
        while (campaign.GetLatestLevel() is var level
            && Store.GetInt("lord.lv") >= GetLevelRow(level).GetInt("lord_lv"))
        {
            // A level takes up to two rounds. The first wins it; if it is still the latest one in
            // the next round, it counts as passed, and the chapter flag is requested to open what
            // follows. The loop ends if that request fails or the latest level stays the same.
            if (!campaign.IsPassLevel(level))
            {
                WinLevel(level);
                campaign.SetLevelPassData(level);
            }
            else if (!TryRequest(Player.Need<GuaJiController>().UpdateChapterFlag)
                || campaign.GetLatestLevel() == level)
            {
                break;
            }
        }
        // Leaves out the last level, a placeholder that can't be entered.
        _unreached.AddRange(ConfigManager.Table("barrier").Keys.SkipLast(1)
            .Where(level => !campaign.IsPassLevel(level)));
        // The filter does the work here: each elite level is played while the sequence is read, in
        // the order of the table.
        _unreached.AddRange(ConfigManager.Table("barrier_elite").Keys.Where(level => !WinEliteLevel(level)));

        static JsonTree GetLevelRow(string level) => MainlineController.GetLevelCfg(level)!;
    }

    /// <summary>
    /// Wins an elite level. Returns whether the level could be entered before the victory and shows a star afterwards.
    /// </summary>
    private bool WinEliteLevel(string level)
    {
        TryRequest(onReply => City.AddLordStamina("PW1", 0, 1, false, onReply));
        UILevelInfo.Show("", MainlineController.GetLevelCfg(level)!.GetString("twin"));
        Press(WaitForScreen("LevelInfoUI"), "FormBtn");
        // Has to be read before the victory, since it tells whether the level could be entered.
        // The page is then closed and opened again, so that the star is read from a freshly filled
        // page.
        var isOffered = !WaitForScreen("LevelInfoUI").xWidget<Widget>("BattleBtn").Grey;
        WinLevel(level);
        WaitForScreen("LevelInfoUI").CloseUI();
        UILevelInfo.Show("", level);
        var hasStar = WaitForScreen("LevelInfoUI").xWidget<Sprite>("Star/1").Image == "star";
        WaitForScreen("LevelInfoUI").CloseUI();
        return isOffered && hasStar;
    }

    private void WinLevel(string level)
    {
        Request("AttackAction.attackPreInfo", "index", level, "pk_type", 4, "form", 1, "type", 1,
            "form_json", """{"1":{"heroidu":"H1","hero_pos":1}}""");
        Request("AttackAction.attack1", "index", level, "pk_type", 4, "times", 1, "type", 1,
            "attack_json", """{"winner":1}""");
    }

    private void RaiseIntimacy()
    {
        foreach (var (id, girlRow) in LoverController.GetAllGirls())
        {
            // The lambda ignores the callback it is given, so TryRequest returns false here even
            // after a success and only waits until no request is pending. The result is therefore
            // judged by the stored state afterwards.
            TryRequest(_ => Lovers.RequestGive(id, "GOLD_RING", 50));
            TryRequest(_ => Lovers.RequestGive(id, "LOVE_POEM", 2000));
            Expect($"{id} at her closest", Lovers.Lover(id).GetInt("D2") == girlRow.GetInt("intimacy_limit"));
            foreach (var suit in LoverController.GetDressList(id).Select(LoverController.GetLastPair))
            {
                TryRequest(_ => Lovers.RequestChangeDress(id, suit.id));
                Expect(suit.id, Lovers.Lover(id).GetString("SuitOn") == suit.id);
            }
            foreach (var skill in LoverController.GetGirlSkillId(id).Select(LoverController.GetLastPair))
            {
                // Goes on as long as the config has a row for the next level: at level 3 it looks
                // for row 4. The training needed for a step is in the row of the current level and
                // has to be added before the level-up.
                while (LoverController.GetSkillCfg(skill.id, GetSkillLevel() + 1) is not null)
                {
                    var level = GetSkillLevel();
                    var advance = LoverController.GetSkillUpgradeRow(LoverController.GetSkillCfg(skill.id, level));
                    TryRequest(_ => Lovers.RequestSkillAdd(id, skill.id, advance.GetInt("train")));
                    TryRequest(_ => Lovers.RequestSkillLvUp(id, skill.id));
                    if (GetSkillLevel() == level)
                        break;
                }
                Expect($"{id} {skill.id}", LoverController.GetSkillCfg(skill.id, GetSkillLevel() + 1) is null);

                int GetSkillLevel() => Lovers.GetGirlSkillInfo(id, skill.id).GetInt("lv");
            }
        }
    }

    /// <summary>Raises the player's first child until it is a knight of the highest rank.</summary>
    private void RaiseChild()
    {
        TryRequest(_ => Lovers.RequestCallRand());
        UIMgr.instance.ResetAllUI();
        var id = Store.GetSubJsonTree("ladyInfo.OffspringList")!.Keys.First();
        TryRequest(onReply => Lovers.RequestGiveChildName(id, "Wulf", onReply));
        TryRequest(_ => Lovers.RequestRestore(id, 100));
        while (true)
        {
            // The state is kept as a string, so the comparison below works even if the child's
            // tree is changed in place.
            var (oldState, stageRow) = (Lovers.Child(id).ToString(), LoverController.ChildRow(Lovers.Child(id)));
            // A child at its level limit is knighted if its stage has a "sealed_as" entry, and is
            // trained otherwise. In the last stage, which has no such entry, training at the limit
            // changes nothing, and that ends the loop.
            if (LoverController.IsAtLevelLimit(Lovers.Child(id)) && stageRow.ContainsKey("sealed_as"))
                TryRequest(onReply => Lovers.requestKnighted(id, onReply));
            else
                TryRequest(_ => Lovers.RequestCulture(id));
            if (Lovers.Child(id).ToString() == oldState)
                break;
        }
        Expect("a knight of the highest rank at his best",
            LoverController.IsTopRank(Lovers.Child(id)) && LoverController.IsAtLevelLimit(Lovers.Child(id)));
    }

    /// <summary>Claims the reward of every growth task, after marking the task as done on the server.</summary>
    private void FinishTasks()
    {
        var (tasks, remaining) = (Player.GetTaskController(), ConfigManager.Table("task_growth").Keys.ToHashSet());
        // The list is fetched again after each round, because claimed rewards can bring up further
        // tasks. A null or empty list ends the loop, and so does a round without a claim.
        while (tasks.GetGrowTaskList() is { Count: > 0 } activeTasks)
        {
            var oldCount = remaining.Count;
            foreach (var task in activeTasks)
            {
                InTransaction(tx => CountTaskAsDone(tx.GetPlayer(1), task.m_id));
                if (TryRequest(onReply => tasks.GetTaskReward(task.m_taskType, task.m_id, onReply)))
                    remaining.Remove(task.m_id);
            }
            if (remaining.Count == oldCount)
                break;
        }
        _unreached.AddRange(remaining);
    }

    private static void CountTaskAsDone(Server.Player player, string id)
    {
        var task = player.Tables["task_growth"][id]!;
        var rule = player.Tables["deeds"].At($"growth.{task.Text("type")}");
        // A rule without a deed is skipped, so such a task depends on what the player has really
        // achieved. An empty "target" column means that the target is in "target_state".
        if (rule.Text("deed") is { Length: > 0 } deed)
            player.CountDeed(deed, task.Int("target_num"),
                task.Text(task.Text("target") == "" ? "target_state" : "target"));
    }
}
