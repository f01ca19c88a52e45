namespace Movra.Game;

/// <summary>The heroes who defend the wall.</summary>
[RequiresChild("Info")]
public class UIHeroGuardingCity : TroopScreen
{
    private const int Places = 6;
    private const int Defence = 2, WallForm = 100, WallBattle = 3;

    /// <summary>The castle may have grown since the page was opened.</summary>
    private int maxheroCount =>
        Math.Min(Places, Math.Max(Args.GetInt("maxHeroCount"), UICityDefenseWall.defHeroCount));

    /// <summary>The defenders that the player owns.</summary>
    private static List<JsonTree> Defenders =>
        [.. (Store.GetSubJsonTree("wall_data.formation") ?? JsonTree.Empty).Values
            .Select(static id => Player.GetHeroController().GetHeroByID(id as string)).OfType<JsonTree>()];

    public static void Show(int maxHeroCount) =>
        UIMgr.instance.ShowUI("HeroGuardingCityUI", JsonTree.Create("maxHeroCount", maxHeroCount));

    public void ShowAdjust() => UISelectHeroToPlay.ShowUI(
        Defenders.ConvertAll(hero => new HeroInfo { hero = hero }), maxheroCount,
        () => Save(UISelectHeroToPlay.GetWallDefTeam()), WallBattle);

    /// <param name="team">"heroidu" and "hero_pos" of each hero, numbered from 1.</param>
    public void Save(JsonTree team) => City.SetWallDefHeros(Defence, WallForm, team, () =>
    {
        UpdateHeros();
        ShowMessage("word_saveComplete");
        Refresh("CityDefenseWallUI");
        UIMgr.instance.CloseUI(UISelectHeroToPlay.Screen);
    });

    public void UpdateHeros()
    {
        var defenders = Defenders;
        for (var i = 0; i < Places; i++)
        {
            var place = xSubObject($"Info/hero{i + 1}");
            var isTaken = i < defenders.Count;
            var isOpen = isTaken || i < maxheroCount;
            place.SetActive("head", isTaken);
            place.SetActive("add", isOpen && !isTaken);
            place.SetActive("lock", !isOpen);
            place.Need("touch").SetListener(isOpen ? ShowAdjust : null);
            if (isTaken)
                place.GetWidget<XHeroHead>("head").SetHead(defenders[i], true, true, Lord.lordHero, false, true, true);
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
