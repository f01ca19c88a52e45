namespace Movra.Game;

/// <summary>Shows the heroes who defend the wall and lets the player change them.</summary>
[RequiresChild("Info")]
public class UIHeroGuardingCity : TroopScreen
{
    private const int SlotCount = 6;
    private const int DefenceType = 2, WallFormation = 100, WallBattle = 3;

    /// <summary>
    /// The number of heroes that can defend the wall. An upgrade of the castle may have increased it since the screen
    /// was opened.
    /// </summary>
    private int maxheroCount =>
        Math.Min(SlotCount, Math.Max(Args.GetInt("maxHeroCount"), UICityDefenseWall.defHeroCount));

    /// <summary>
    /// The heroes who defend the wall. Ids that don't belong to any of the player's heroes are skipped.
    /// </summary>
    private static List<JsonTree> Defenders =>
        [.. (Store.GetSubJsonTree("wall_data.formation") ?? JsonTree.Empty).Values
            .Select(static id => Player.GetHeroController().GetHeroByID(id as string)).OfType<JsonTree>()];

    public static void Show(int maxHeroCount) =>
        UIMgr.instance.ShowUI("HeroGuardingCityUI", JsonTree.Create("maxHeroCount", maxHeroCount));

    /// <summary>Lets the player choose the heroes who defend the wall.</summary>
    public void ShowAdjust() => UISelectHeroToPlay.ShowUI(
        Defenders.ConvertAll(hero => new HeroInfo { hero = hero }), maxheroCount,
        () => Save(UISelectHeroToPlay.GetWallDefTeam()), WallBattle);

    /// <param name="team">Contains the "heroidu" and "hero_pos" of each hero. Its keys are consecutive numbers from
    /// 1.</param>
    public void Save(JsonTree team) => City.SetWallDefHeros(DefenceType, WallFormation, team, () =>
    {
        UpdateHeros();
        ShowMessage("word_saveComplete");
        Refresh("CityDefenseWallUI");
        UIMgr.instance.CloseUI(UISelectHeroToPlay.Screen);
    });

    public void UpdateHeros()
    {
        var defenders = Defenders;
        for (var i = 0; i < SlotCount; i++)
        {
            var slot = xSubObject($"Info/hero{i + 1}");
            var isTaken = i < defenders.Count;
            var isOpen = isTaken || i < maxheroCount;
            slot.SetActive("head", isTaken);
            slot.SetActive("add", isOpen && !isTaken);
            slot.SetActive("lock", !isOpen);
            slot.Need("touch").SetListener(isOpen ? ShowAdjust : null);
            if (isTaken)
                slot.GetWidget<XHeroHead>("head").SetHead(defenders[i], true, true, Lord.lordHero, false, true, true);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateHeros, BuildingsPath);
        OnTap("btn", ShowAdjust);
    }

    protected override void Draw() => UpdateHeros();
}
