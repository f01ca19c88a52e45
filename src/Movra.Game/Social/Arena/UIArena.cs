namespace Movra.Game;

/// <summary>The older screen of the kingdoms' arena. It shows the player facing the opponent he has chosen.</summary>
public class UIArena : ArenaScreen
{
    // The angle in degrees by which the two lords are turned towards each other.
    private const int FacingAngle = 35;

    private JsonTree? m_selected;

    private int m_opRank => m_selected?.GetInt("rank") ?? 0;

    public static void Show() => OpenIfUnlocked("ArenaUI", 1);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("reward", UIArenaRankReward.Show);
        OnTap("ranking", static () => UIRank.Show("Local", "3"));
        OnTap("refresh", RefreshOpponents);
        OnTap("buyChallengeTimes", BuyAttacks);
        OnTap("team",
            () => ChooseTeam(static () =>
                Arena.SetFormaion(UIAdjustTeam.GetTeam(), static _ => ShowMessage("word_saveComplete"), 1)));
        OnTap("combat", () =>
        {
            if (m_opRank > 0 && CheckAttackLeft())
                ChooseTeam(() => Arena.AttackPreInfo(m_opRank, UIAdjustTeam.GetTeam(), 1));
        });
    }

    protected override void DrawStanding()
    {
        SetText("challengeTime/value", m_data.GetInt("my_info.attack_num"));
        SetText("previousRanking/value",
            m_data.GetString("last_rank") is { Length: > 0 } lastRank ? lastRank : Text("word_notHaveing"));
        StartSettlementCountdown("rankingSettlementTime/value");
        DrawLord("myTeam", m_data.SubTree("my_info"), Lord.head, FacingAngle);
    }

    protected override void DrawOpponents(List<JsonTree> opponents)
    {
        Select(FindSameOpponent(m_selected, opponents) ?? opponents.LastOrDefault());

        void Select(JsonTree? selected)
        {
            m_selected = selected;
            SetActive("opponentTeam", selected is not null);
            if (selected is not null)
                DrawLord("opponentTeam", selected, selected.GetString("head"), -FacingAngle);
            List("opponentList").Refill(opponents, (cell, opponent) =>
            {
                DrawPortrait(cell, opponent);
                cell.SetText("level", $"Lv.{opponent.GetInt("lv")}");
                cell.SetText("rank", $"No.{opponent.GetInt("rank")}");
                cell.SetActive("highlight", ReferenceEquals(opponent, selected));
                cell.SetListener(() => Select(opponent));
                cell.Need("face").SetListener(() => Select(opponent));
            });
        }
    }

    private void DrawLord(string side, JsonTree lord, string portrait, int angle)
    {
        var panel = xSubObject(side);
        panel.SetText("rank", NameValue("island_ranking", lord.GetInt("rank")));
        panel.SetText("name", UnionTexts.Escaped(lord, "name"));
        panel.SetText("combatPower", UnionTexts.FormatAmount(lord, "sword"));
        var clothes = ConfigManager.Row("kelda_fashion_FB", lord.GetString("fashion_id"));
        var mount = lord.GetString("mounts_id") is { Length: > 0 } mountId
            ? ZubMountController.GetMountResPath(mountId)
            : "";
        panel.GetWidget<XModelPreviewer>("model").PreviewModel(
            clothes.GetString("res_path", Lord.GetLordModeResPathByHeadId(portrait)), mount.Length > 0 ? 0.62f : 0.85f,
            new Vector3(0, angle, 0), mount);
    }

    private void ChooseTeam(StdCallbackFunc onChosen) => LoadOwnTeam(team =>
    {
        var heroes = new JsonTree();
        team.ForEach(member => heroes[member.hero.GetString("id")] = member.hero);
        UIAdjustTeam.ShowAdjustTeamUIByHeroList(heroes, TeamSize, onChosen, null, enBattleType.arena, m_opRank);
    });
}
