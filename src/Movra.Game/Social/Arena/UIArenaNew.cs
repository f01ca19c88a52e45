namespace Movra.Game;

/// <summary>Shows the player's standing in an arena and the opponents that he can challenge.</summary>
public class UIArenaNew : ArenaScreen
{
    private JsonTree? m_selected;

    public static void Show(int anera_type) => OpenIfUnlocked("ArenaNewUI", anera_type);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_report", () => UIArenaReport.Show(m_anera_type));
        OnTap("btn_reward", UIArenaRankReward.Show);
        OnTap("btn_rank", () => UIRank.Show("Local", m_anera_type == 2 ? "17" : "3"));
        OnTap("btn_receive", ClaimReward);
        OnTap("btn_pk", Attack);
        OnTap("btn_refresh", RefreshOpponents);
        OnTap("btn_challengetimes", BuyAttacks);
        OnTap("btn_defence_team", () => LoadOwnTeam(team => UIDupTeam.ShowUI(
            team, null, TeamSize,
            () => Arena.SetFormaion(UIDupTeam.GetTeam(), static _ => ShowMessage("word_saveComplete"), m_anera_type),
            enBattleType.arena_define)));
    }

    protected override void DrawStanding()
    {
        var (rank, attacks) = (m_data.GetInt("my_info.rank"), m_data.GetInt("my_info.attack_num"));
        SetText("bar/title", Text(m_anera_type == 2 ? "word_ANCIENT_ARENA" : "word_ARENA"));
        SetText("label_fight_times", attacks);
        xSubObject("btn_pk").SetActive("point", attacks > 0);
        SetText("label_my_rank", rank);
        SetText("label_last_rank", m_data.GetString("last_rank") is { Length: > 0 } lastRank ? lastRank : rank);
        StartSettlementCountdown("LabelCountDown");
        SetActive("btn_receive", Store.GetInt(ArenaController.RewardPath(m_anera_type)) == 1);
        if (Arena.needPopupHighestUI && rank < Arena.history_rank)
            UIArenaHighestRank.Show(
                JsonTree.Create("rank", rank, "history_rank", Arena.history_rank, "arena_type", m_anera_type));
        Arena.needPopupHighestUI = false;
    }

    protected override void DrawOpponents(List<JsonTree> opponents)
    {
        Select(FindSameOpponent(m_selected, opponents) ?? opponents.FirstOrDefault());

        void Select(JsonTree? selected)
        {
            m_selected = selected;
            List("xlist_opponent").Refill(opponents, (cell, opponent) =>
            {
                DrawPortrait(cell, opponent);
                cell.SetRankNo(opponent.GetInt("rank"), opponent.GetInt("rank"));
                cell.SetText("who",
                    opponent.ContainsKey("npc_id") ? Text("Arena_NPC_6") : UnionTexts.Escaped(opponent, "name"));
                cell.SetSpriteOrHide("flag",
                    opponent.GetString("country_code") is { Length: > 0 } country ? "flag_" + country : "");
                cell.SetText("label_level", $"Lv.{opponent.GetInt("lv")}");
                cell.SetText("label_power", UnionTexts.FormatAmount(opponent, "sword"));
                cell.SetActive("selectedbg", ReferenceEquals(opponent, selected));
                cell.SetListener(() => Select(opponent));
                cell.Need("face").SetListener(() => Select(opponent));
            });
        }
    }

    private void Attack()
    {
        // Reloads the arena first. Its data may not have arrived yet, and other fights may have changed the ranks.
        var chosen = m_selected;
        Load(() =>
        {
            if (chosen is null)
                return;
            if (FindSameOpponent(chosen, m_data.GetSubJsonTreeList("pk_list")) is not { } opponent)
                ShowMessage("arena_changed");
            else if (CheckAttackLeft())
                ChooseTeam(opponent.GetInt("rank"));
        });
    }

    /// <summary>Lets the player choose a team for the fight against the opponent with the given rank.</summary>
    private void ChooseTeam(int rank)
    {
        LoadOwnTeam(team => Arena.GetArenaOpponentHeroData(rank, new XUIEventCallback(this, enemy =>
        {
            var enemyTeam = enemy.GetSubJsonTreeList("heros").ConvertAll(static hero =>
                new HeroInfo { hero = hero, heroPos = hero.GetInt("hero_pos") });
            UIDupTeam.ShowUI(
                new TeamInfo(team, 0), new TeamInfo(enemyTeam, enemy.GetInt("hsword")), TeamSize, Fight, null,
                enBattleType.arena);
        }), m_anera_type));

        void Fight(JsonTree choice)
        {
            BattleMgr.instance.SetIsNoGraphics(choice.GetBool("skip"));
            Arena.history_rank = m_data.GetInt("my_info.history_rank");
            Arena.AttackPreInfo(rank, UIDupTeam.GetTeam(), m_anera_type, ReturnToOpponents);
        }

        void ReturnToOpponents()
        {
            UIMgr.instance.CloseUI(UIDupTeam.Screen);
            if (IsActive())
                Draw();
        }
    }

    private void ClaimReward()
    {
        var rank = m_data.GetInt("last_rank");
        if (UIArenaRankReward.RankRanges.Find(range =>
            range.GetInt("start_rank") <= rank && rank <= range.GetInt("end_rank")) is not { } reachedRange)
            return;
        UIReceiveRewards.Show(
            UIArenaRankReward.GetRewards(reachedRange), Text("personal_activity_4"), Text("Maincity_1_8", rank),
            Text("word_receive"), () => Arena.reqReceiveReward(reply =>
            {
                UIMgr.instance.PlaySound("sound/click_finish", "Voice_Building_Task2");
                Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
                SetActive("btn_receive", false);
            }, m_anera_type));
    }
}
