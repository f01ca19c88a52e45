namespace Movra.Game;

/// <summary>
/// Base class of the arena screens. Loads the arena's data, requests new opponents and sells additional attacks.
/// </summary>
public abstract class ArenaScreen : SocialScreen
{
    protected const int TeamSize = 5;

    private static readonly string[] s_idFields = ["uidk", "npc_id", "name"];

    private int m_refreshEnd;

    protected ArenaScreen() => isNeedGoBack = true;

    protected static ArenaController Arena => Player.GetArenaController();

    protected JsonTree m_data { get; private set; } = JsonTree.Empty;

    /// <summary>The arena that is shown: 1 is the arena of the kingdoms, 2 that of the ancient realm.</summary>
    protected int m_anera_type => Args.GetInt("anera_type", 1);

    protected static void OpenIfUnlocked(string screen, int anera_type)
    {
        var features = Player.Need<FeatureController>();
        if (features.CheckFeatureIsUnlock("CROSS_ARENA"))
            Open(screen, "anera_type", anera_type);
        else
            ShowMessage(features.GetUnlockTip("CROSS_ARENA"));
    }

    protected sealed override void Draw()
    {
        Poll(Draw);
        Load(null);
    }

    /// <param name="onDrawn">Called when the arena's new data is shown.</param>
    protected void Load(Action? onDrawn) => Arena.GetArenaView(WhileOpen(view =>
    {
        if (view.ContainsKey("close_time"))
        {
            CloseUI();
            UIMgr.instance.ShowOKCancelCloseMessageBox("arena_tips16", null, null, "Maincity_43");
            return;
        }
        m_data = view;
        DrawStanding();
        DrawRefreshAndOpponents(view);
        onDrawn?.Invoke();
    }), m_anera_type);

    /// <summary>Counts down to the next settlement of the ranks and then reloads the arena.</summary>
    protected void StartSettlementCountdown(string label)
    {
        var seconds = m_data.GetInt("rank_time");
        xWidget<XCountdown>(label).StartCountdown(seconds, seconds < 1 ? null : () => DelayCall(1, _ =>
        {
            if (IsActive())
                Draw();
        }), false);
    }

    protected abstract void DrawStanding();

    protected abstract void DrawOpponents(List<JsonTree> opponents);

    /// <summary>
    /// Finds an opponent in a newer list, where he may have another rank. Compares several ids, because not every arena
    /// sends all of them.
    /// </summary>
    protected static JsonTree? FindSameOpponent(JsonTree? opponent, List<JsonTree> opponents) =>
        opponents.Find(other => s_idFields.All(key => other.GetString(key) == opponent?.GetString(key)));

    protected void RefreshOpponents()
    {
        if (m_refreshEnd > Now)
            ShowMessage("refresh_cooldown");
        else
            Arena.RefreshRank(WhileOpen(DrawRefreshAndOpponents), m_anera_type);
    }

    /// <summary>Returns whether the player has an attack left. If not, offers him more.</summary>
    protected bool CheckAttackLeft()
    {
        var hasAttack = m_data.GetInt("my_info.attack_num") > 0;
        if (!hasAttack)
            BuyAttacks();
        return hasAttack;
    }

    protected void BuyAttacks()
    {
        var bought = m_data.GetInt("my_info.buy_num");
        if (ConfigManager.Table("cross_arena_challenge").GetInt("buy_limit_num") - bought is > 0 and var available)
            UIConfirmUseDiamond.Show(
                "word_prompt", "arena_tips10", bought, available,
                answer => Arena.BuyTimes(answer.GetInt("num"), _ => Draw(), m_anera_type));
        else
            ShowMessage("arena_purchaseTimes");
    }

    protected void LoadOwnTeam(Action<List<HeroInfo>> onLoaded) =>
        Arena.ViewFormation(m_anera_type == 1 ? 1 : 8, WhileOpen(positions => onLoaded(
        [
            .. from id in positions.GetKeys()
               let hero = Player.GetHeroController().GetHeroByID(id)
               where hero is not null
               select new HeroInfo { hero = hero, heroPos = positions.GetInt(id) },
        ])), 1);

    private void DrawRefreshAndOpponents(JsonTree reply)
    {
        var cooldown = reply.GetInt("refresh_time");
        m_refreshEnd = Now + cooldown;
        SetActive("refreshCountdown", cooldown > 0);
        if (cooldown > 0)
            xWidget<XCountdown>("refreshCountdown")
                .StartCountdown(cooldown, () => SetActive("refreshCountdown", false), false);
        DrawOpponents(reply.GetSubJsonTreeList("pk_list"));
    }
}
