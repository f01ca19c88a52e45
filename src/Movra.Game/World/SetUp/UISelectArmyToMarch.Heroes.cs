using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Choosing the heroes who lead the army.
public partial class UISelectArmyToMarch
{
    /// <summary>
    /// The "profileId" of a selection of heroes that doesn't come from a saved preset. It leaves the soldiers unchanged
    /// if they still fit in the army.
    /// </summary>
    public const int ManualSelection = -1;

    private const int LordHasArrived = 2;

    // The levels of the chosen heroes, by hero id.
    private JsonTree selectToPlayHero = [];

    private bool ExcludesHeroes => tp is MARCH_TP_HELP or MARCH_TP_MASS_JOIN or MARCH_TP_GUILD_BUILD && !LeadsSupply;

    private bool LeadsSupply => m_isSupplyMarch && Args.GetBool("isPublisher");

    /// <summary>
    /// The player's heroes who are already at the target: for each earlier march, their levels by hero id.
    /// </summary>
    private List<JsonTree> ArrivedHeroes => Args.GetSubJsonTreeList("hero_list");

    /// <param name="data">The heroes, from <see cref="CreateHeroSelection"/>; null for none. If they come from a
    /// preset,
    /// "solider.solider" contains its soldiers.</param>
    [Callable]
    public void UpdateSelectToPlayHero(object? data)
    {
        SetActive("canNotSelectHero", ExcludesHeroes);
        SetActive("HeroView", !ExcludesHeroes);
        xWidget<Widget>("SelectHero").SetGrey(ExcludesHeroes);
        if (ExcludesHeroes)
        {
            SetText("canNotSelectHero", Text(tp == MARCH_TP_MASS_JOIN ? "rally_function_29" : "rally_function_49"));
            return;
        }
        var selection = data as JsonTree;
        var previousHeroes = selectToPlayHero;
        selectToPlayHero = selection?.GetSubJsonTree("hero.hero")?.Clone() ?? [];
        var shown = ArrivedHeroes.SelectMany(march => march.Keys).Concat(selectToPlayHero.Keys).ToList();
        HeroSlots.Show(xSubObject("HeroList"), shown, _ => PickHeroes(selectToPlayHero));
        ShowLordState();
        SetActive("LordHint", !shown.Contains(Lord.lordHero) && Args.GetInt("lordArrive") != LordHasArrived);

        if (selection != null && selection.GetInt("profileId") != ManualSelection)
        {
            profileId = selection.GetInt("profileId");
            if (profileId < 1)
                selectQuick();
            else
                selectQuick(selection.GetSubJsonTree("solider.solider") ?? JsonTree.Empty);
        }
        else if (profileId >= 1 && !previousHeroes.Keys.ToHashSet().SetEquals(selectToPlayHero.Keys))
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

    /// <summary>
    /// Deselects heroes who are no longer available, for example because they have left with another army.
    /// </summary>
    private void OnHeroesChanged()
    {
        ShowLordState();
        var free = selectToPlayHero.Keys.Where(hero => !IsAway(hero)).ToList();
        // A formation for auto gathering is used later, so it may contain heroes who are away now.
        if (!IsAuto && free.Count < selectToPlayHero.Count)
            UpdateSelectToPlayHero(CreateHeroSelection(ManualSelection, free));
    }

    private static bool IsAway(string hero) =>
        hero == Lord.lordHero && Lord.state != LordState.LORD_STATE_NORMAL
            || Heroes.GetHeroByID(hero)?.GetInt("march") == 1;

    private void BindHeroes()
    {
        RedrawOn(OnHeroesChanged, "heroView.had", "lord.lordState");
        OnTap("SelectHero", () =>
        {
            if (Check(!ExcludesHeroes, "msg_unable_hero"))
                PickHeroes(null);
        });
    }

    /// <param name="chosen">The heroes chosen so far; null to let the selection screen propose the best. Ignored for
    /// reinforcements.</param>
    private void PickHeroes(JsonTree? chosen)
    {
        if (LeadsSupply)
            UISelectHeroToPlay.ShowSupply(
                false, true, null, City.GetHeroMarchLimit() - ArrivedHeroes.Sum(march => march.Count), tp,
                ArrivedHeroes,
                Args.GetInt("lordArrive"));
        else
            UISelectHeroToPlay.Show(chosen is { IsEmpty: true }, true, chosen, tp, Args.GetInt("index"));
    }
}
