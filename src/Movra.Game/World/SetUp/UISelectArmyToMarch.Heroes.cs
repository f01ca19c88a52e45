using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Which heroes lead.
public partial class UISelectArmyToMarch
{
    /// <summary>The "profileId" of heroes who were picked one by one: the soldiers stay as they are.</summary>
    public const int ByHand = -1;

    private const int LordIsThere = 2;

    // Levels by hero.
    private JsonTree selectToPlayHero = [];

    private bool IsWithoutHeroes => tp is MARCH_TP_HELP or MARCH_TP_MASS_JOIN or MARCH_TP_GUILD_BUILD && !LeadsSupply;

    private bool LeadsSupply => m_isSupplyMarch && Args.GetBool("isPublisher");

    /// <summary>The heroes of the player's earlier marches to the target.</summary>
    private List<JsonTree> Arrived => Args.GetSubJsonTreeList("hero_list");

    /// <param name="data">As <see cref="Selection"/> makes it; of a preset also "solider.solider".</param>
    [Callable]
    public void UpdateSelectToPlayHero(object? data)
    {
        SetActive("canNotSelectHero", IsWithoutHeroes);
        SetActive("HeroView", !IsWithoutHeroes);
        xWidget<Widget>("SelectHero").SetGrey(IsWithoutHeroes);
        if (IsWithoutHeroes)
        {
            SetText("canNotSelectHero", Text(tp == MARCH_TP_MASS_JOIN ? "rally_function_29" : "rally_function_49"));
            return;
        }
        var choice = data as JsonTree;
        var before = selectToPlayHero;
        selectToPlayHero = choice?.GetSubJsonTree("hero.hero")?.Clone() ?? [];
        var shown = Arrived.SelectMany(march => march.Keys).Concat(selectToPlayHero.Keys).ToList();
        HeroPlaces.Show(xSubObject("HeroList"), shown, _ => PickHeroes(selectToPlayHero));
        ShowLordState();
        SetActive("LordHint", !shown.Contains(Lord.lordHero) && Args.GetInt("lordArrive") != LordIsThere);

        if (choice != null && choice.GetInt("profileId") != ByHand)
        {
            profileId = choice.GetInt("profileId");
            if (profileId < 1)
                selectQuick();
            else
                selectQuick(choice.GetSubJsonTree("solider.solider") ?? JsonTree.Empty);
        }
        else if (profileId >= 1 && !before.Keys.ToHashSet().SetEquals(selectToPlayHero.Keys))
        {
            profileId = 0;
            ShowMessage("msg_preset_cancel");
        }
        if (curSoldierCount > maxSoldierCount)
            selectQuick();
        else
            UpdateSoldier();
    }

    private void ShowLordState() => SetText("LordHint", Text(Lord.state switch
    {
        LordState.LORD_STATE_PRISON => "report_captured_title",
        LordState.LORD_STATE_DIED => "report_executed_title",
        LordState.LORD_STATE_MARCH or LordState.LORD_STATE_SHELTER => "march_lord_away",
        _ => "march_lord_hint",
    }));

    /// <summary>Another army may have taken a chosen hero along, or the lord was captured.</summary>
    private void FollowHeroes()
    {
        ShowLordState();
        var free = selectToPlayHero.Keys.Where(hero => !IsAway(hero)).ToList();
        // What is kept for auto gathering waits for those who are out.
        if (!IsAuto && free.Count < selectToPlayHero.Count)
            UpdateSelectToPlayHero(Selection(ByHand, free));
    }

    private static bool IsAway(string hero) =>
        hero == Lord.lordHero && Lord.state != LordState.LORD_STATE_NORMAL
            || Heroes.GetHeroByID(hero)?.GetInt("march") == 1;

    private void BindHeroes()
    {
        RedrawOn(FollowHeroes, "heroView.had", "lord.lordState");
        OnTap("SelectHero", () =>
        {
            if (Check(!IsWithoutHeroes, "msg_unable_hero"))
                PickHeroes(null);
        });
    }

    /// <param name="chosen">Null lets the selection propose the best.</param>
    private void PickHeroes(JsonTree? chosen)
    {
        if (LeadsSupply)
            UISelectHeroToPlay.ShowSupply(
                false, true, null, City.GetHeroMarchLimit() - Arrived.Sum(march => march.Count), tp, Arrived,
                Args.GetInt("lordArrive"));
        else
            UISelectHeroToPlay.Show(chosen is { IsEmpty: true }, true, chosen, tp, Args.GetInt("index"));
    }
}
