using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Choosing the heroes who lead the army.
public partial class UISelectArmyToMarch
{
    /// <summary>
    /// The "profileId" of heroes that don't come from a saved preset. Selecting them keeps the chosen soldiers, unless
    /// these no longer fit in the army.
    /// </summary>
    public const int ManualSelection = -1;

    private const int LordHasArrived = 2;

    // The levels of the chosen heroes, by hero id.
    private JsonTree selectToPlayHero = [];

    private bool ExcludesHeroes =>
        tp is MARCH_TP_HELP or MARCH_TP_MASS_JOIN or MARCH_TP_GUILD_BUILD && !ReinforcesOwnGarrison;

    /// <summary>Whether the army reinforces a building or wonder whose garrison the player leads.</summary>
    private bool ReinforcesOwnGarrison => m_isSupplyMarch && Args.GetBool("isPublisher");

    /// <summary>
    /// The player's heroes who are already at the target: for each earlier march, their levels by hero id.
    /// </summary>
    private List<JsonTree> ArrivedHeroes => Args.GetSubJsonTreeList("hero_list");

    /// <summary>Replaces the chosen heroes, and adapts the soldiers if necessary.</summary>
    /// <param name="newSelection">The heroes, from <see cref="CreateHeroSelection"/>; null for none. If they come from
    /// a preset, "solider.solider" contains its soldiers.</param>
    [Callable]
    public void UpdateSelectToPlayHero(object? newSelection)
    {
        SetActive("canNotSelectHero", ExcludesHeroes);
        SetActive("HeroView", !ExcludesHeroes);
        xWidget<Widget>("SelectHero").SetGrey(ExcludesHeroes);
        if (ExcludesHeroes)
        {
            SetText("canNotSelectHero", Text(tp == MARCH_TP_MASS_JOIN ? "rally_function_29" : "rally_function_49"));
            return;
        }
        var selection = newSelection as JsonTree;
        var previousHeroes = selectToPlayHero;
        selectToPlayHero = selection?.GetSubJsonTree("hero.hero")?.Clone() ?? [];
        var shownHeroes = ArrivedHeroes.SelectMany(march => march.Keys).Concat(selectToPlayHero.Keys).ToList();
        HeroSlots.Show(xSubObject("HeroList"), shownHeroes, _ => PickHeroes(selectToPlayHero));
        ShowLordState();
        SetActive("LordHint", !shownHeroes.Contains(Lord.lordHero) && Args.GetInt("lordArrive") != LordHasArrived);

        if (selection != null && selection.GetInt("profileId") != ManualSelection)
        {
            profileId = selection.GetInt("profileId");
            if (profileId < 1)
                ChooseSoldiers();
            else
                ChooseSoldiers(selection.GetSubJsonTree("solider.solider") ?? JsonTree.Empty);
        }
        else if (profileId >= 1 && !previousHeroes.Keys.ToHashSet().SetEquals(selectToPlayHero.Keys))
        {
            profileId = 0;
            ShowMessage("msg_preset_cancel");
        }
        FitSoldiers();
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
        var availableHeroes = selectToPlayHero.Keys.Where(hero => !IsAway(hero)).ToList();
        // Keeps heroes who are away in a formation for auto gathering, because it is only used later.
        if (!IsAuto && availableHeroes.Count < selectToPlayHero.Count)
            UpdateSelectToPlayHero(CreateHeroSelection(ManualSelection, availableHeroes));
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

    /// <param name="chosen">The heroes chosen so far; null to let the selection screen propose the best. Not used if
    /// the player reinforces troops that he leads.</param>
    private void PickHeroes(JsonTree? chosen)
    {
        if (ReinforcesOwnGarrison)
            UISelectHeroToPlay.ShowSupply(
                false, true, null, City.GetHeroMarchLimit() - ArrivedHeroes.Sum(march => march.Count), tp,
                ArrivedHeroes,
                Args.GetInt("lordArrive"));
        else
            UISelectHeroToPlay.Show(chosen is { IsEmpty: true }, true, chosen, tp, Args.GetInt("index"));
    }
}
