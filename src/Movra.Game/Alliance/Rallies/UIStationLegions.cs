namespace Movra.Game;

/// <summary>Shows the army that an ally has stationed in the player's castle.</summary>
public class UIStationLegions : WorldScreen
{
    public const string Screen = "StationLegionsUI";

    /// <param name="reply">The server's reply about the embassy.</param>
    public static void Show(JsonTree reply) => UIMgr.instance.ShowUI(Screen, reply);

    [Callable]
    public void OnEmbassyHelpData(JsonTree reply)
    {
        var (lord, heroes) = (reply.SubTree("holdLord"), reply.GetSubJsonTreeList("holdHero"));
        var portrait = lord.GetString("head", "-1");
        var count = UISupportLegion.ShowSoldiers(List("LegionsList"), reply.SubTree("holdFormation"));
        xButton("btn_back").SetEnabled(count > 0);
        SetActive("no_info_des", count == 0);
        SetActive("Scroll View", count > 0);
        SetActive("Lord", !lord.IsEmpty);
        xWidget<Picture>("LordIcon").Image = Lord.GetHeadSpriteName(portrait);
        SetText("LordName", Markup.Escape(lord.GetString("name")));
        xSubObject("LordIcon").SetListener(
            lord.ContainsKey("k") ? () => GoTo(lord.GetInt("k"), lord.GetInt("x"), lord.GetInt("y")) : null);
        SetText("Profile/TitleDes", Text("station_function_14", NumberFormat.Grouped(count)));
        SetText("ParticipatingHeroes/TitleDes", Text("Maincity_47", heroes.Count));
        List("HeroList").Fill(heroes.OrderBy(hero => hero.GetString("id") != portrait), (item, hero) =>
        {
            var row = ConfigManager.Row("hero", hero.GetString("id")).Clone();
            (row["id"], row["lv"]) = (hero.GetString("id"), hero.GetInt("lv"));
            (row["star"], row["quality"]) = (hero.GetInt("star"), hero.GetInt("quality"));
            item.Need<XHeroHead>().SetHead(row, show_lord: true, lord_hid: portrait, show_march: false,
                checkHeroInLan: false);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        CloseOnTap("btn_back", static () => World.ReqEmbassyRepatriate(WorldController.StationedArmy));
    }

    protected override void Draw() => OnEmbassyHelpData(Args);
}
