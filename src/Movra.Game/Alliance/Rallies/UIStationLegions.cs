namespace Movra.Game;

/// <summary>The ally's army that is stationed in the player's castle.</summary>
public class UIStationLegions : WorldScreen
{
    public const string Screen = "StationLegionsUI";

    /// <param name="answer">The embassy's.</param>
    public static void Show(JsonTree answer) => UIMgr.instance.ShowUI(Screen, answer);

    [Callable]
    public void OnEmbassyHelpData(JsonTree answer)
    {
        var (lord, heroes) = (answer.Branch("holdLord"), answer.GetSubJsonTreeList("holdHero"));
        var head = lord.GetString("head", "-1");
        var count = UISupportLegion.ShowSoldiers(List("LegionsList"), answer.Branch("holdFormation"));
        xButton("btn_back").SetUsable(count > 0);
        Reveal("no_info_des", count == 0);
        Reveal("Scroll View", count > 0);
        Reveal("Lord", !lord.IsEmpty);
        Part<Picture>("LordIcon").Image = Lord.GetHeadSpriteName(head);
        Put("LordName", Markup.Escape(lord.GetString("name")));
        xSubObject("LordIcon").SetListener(!lord.ContainsKey("k") ? null : () =>
        {
            CloseUI();
            GoTo(lord.GetInt("k"), lord.GetInt("x"), lord.GetInt("y"));
        });
        Put("Profile/TitleDes", Text("station_function_14", Figures.Grouped(count)));
        Put("ParticipatingHeroes/TitleDes", Text("Maincity_47", heroes.Count));
        List("HeroList").Fill(heroes.OrderBy(hero => hero.GetString("id") != head), (item, hero) =>
        {
            var row = ConfigManager.Row("hero", hero.GetString("id")).Clone();
            (row["id"], row["lv"]) = (hero.GetString("id"), hero.GetInt("lv"));
            (row["star"], row["quality"]) = (hero.GetInt("star"), hero.GetInt("quality"));
            item.Need<XHeroHead>().SetHead(row, show_lord: true, lord_hid: head, show_march: false,
                checkHeroInLan: false);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnLeave("btn_back", static () => World.ReqEmbassyRepatriate(WorldController.StationedArmy));
    }

    protected override void Draw() => OnEmbassyHelpData(Args);
}
