namespace Movra.Game;

/// <summary>
/// Shows the player's achievements, each with up to five stars, and on a second page the titles that players can earn
/// and wear.
/// </summary>
public class UIAchievement : ActorScreen
{
    private const int MaxStars = 5;

    private static readonly string[] s_titleKindKeys = ["", "title_forever", "Maincity_240", "arena_tips25"];

    private JsonTree achievements = JsonTree.Empty;

    /// <summary>
    /// The titles that the player owns, by ID. They may be outdated until the title page reloads them.
    /// </summary>
    private JsonTree ownedTitles = JsonTree.Empty;
    private bool areTitlesOutdated;
    private string m_selectedTitle = "";
    private UIToggleEx tabs = null!;

    private static JsonTree TitleTable => ConfigManager.Table("lord_title");

    public static void Show() => FetchAchievements(static reply => UIMgr.instance.ShowUI("AchievementUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        StoreAchievements(e.ps);
        m_selectedTitle = "";
        tabs.SetTab("Achievement");
        Poll(() => FetchAchievements(WhileOpen(reply =>
        {
            StoreAchievements(reply);
            ShowSelectedTab();
        })));
    }

    protected override void OnStart()
    {
        base.OnStart();
        tabs = xWidget<UIToggleEx>("Toggle").SetListener(ShowSelectedTab);
    }

    /// <summary>
    /// Stores the achievements, and marks the titles as outdated, because a new star may have earned a title.
    /// </summary>
    private void StoreAchievements(JsonTree reply) => (achievements, areTitlesOutdated) = (reply, true);

    private static void FetchAchievements(UIEventCallback loaded) => GlobalManager.requestMgr.Request(
        "LordAction.lordAchievementView", new JsonTree(), (_, _, _, reply) => loaded(reply));

    private static void FillAchievement(SceneObject cell, string type, int level, int progress)
    {
        var levels = ConfigManager.Row("lord_achievement", type);
        var nextLevel = levels.GetSubJsonTree($"{level + 1}");
        for (var star = 1; star <= MaxStars; star++)
            cell.GetWidget<Sprite>($"star/star{star}")
                .SetSpriteName(star <= level ? "image_xingxing" : "image_xingxingdi");
        cell.GetWidget<Sprite>("icon").SetSpriteName(levels.GetString("1.icon"));
        cell.Need("progress").SetActive(nextLevel != null);
        cell.Need("compTip").SetActive(nextLevel == null);
        var shownLevel = nextLevel == null ? level : level + 1;
        var goal = levels.GetInt($"{shownLevel}.params.num");
        cell.GetWidget<Label>("name").SetTextKey($"achievement_name_{type}_{shownLevel}");
        cell.GetWidget<Label>("desc").Text =
            string.Format(CultureInfo.InvariantCulture, Localization.Get($"achievement_desc_{type}_{shownLevel}"),
                $"{goal:N0}");
        cell.GetWidget<ProgressBar>("slider").Value = (float)progress / Math.Max(1, goal);
        cell.GetWidget<Label>("slider/lbl").Text = NumberFormat.Fraction(progress, goal);
        cell.GetWidget<Label>("diamond").Text = $"X{nextLevel?.GetInt("reward.D")}";
    }

    private void ShowSelectedTab()
    {
        if (tabs.currentTab!.Name != "Title")
        {
            ShowAchievements();
        }
        else if (!areTitlesOutdated)
        {
            ShowTitles();
        }
        else
        {
            GlobalManager.requestMgr.Request("LordAction.lordTitleView", new JsonTree(), (_, _, _, owned) =>
            {
                (ownedTitles, areTitlesOutdated) = (owned, false);
                if (this != null)
                    ShowSelectedTab();
            });
        }
    }

    private void ShowPage(bool showsTitles)
    {
        xLabel("TitleName").SetTextKey(showsTitles ? "word_title" : "word_achievement");
        xSubObject("AchPage").SetActive(!showsTitles);
        xSubObject("TitlePage").SetActive(showsTitles);
    }

    private void ShowAchievements()
    {
        ShowPage(showsTitles: false);
        // Ignores keys of the reply that aren't achievements, such as the diamonds for a level that has just been
        // reached.
        var types = achievements.GetKeys().FindAll(type => ConfigManager.Table("lord_achievement").ContainsKey(type));
        var list = xWidget<XList>("AchPage/scroll/list");
        list.Resize(types.Count);
        foreach (var (i, type) in types.Index())
            FillAchievement(list[i].Object, type, achievements.GetInt(type + ".lv"),
                achievements.GetInt(type + ".cur"));
    }

    private void ShowTitles()
    {
        ShowPage(showsTitles: true);
        var ids = TitleTable.GetKeys().OrderBy(id => TitleTable.GetInt(id + ".sort")).ToList();
        var list = xWidget<XList>("TitlePage/list");
        list.Resize(ids.Count);
        foreach (var (i, id) in ids.Index())
        {
            var banner = list[i].Object.GetWidget<Sprite>("banner");
            banner.SetLangSprite(TitleTable.GetString(id + ".icon"), keep_sclae: true);
            banner.SetGrey(!ownedTitles.ContainsKey(id));
            list[i].Object.Need("worn").SetActive(id == Store.GetString("lord.title"));
            list[i].Object.Name = id;
            list[i].Object.SetListener(() => ShowTitle(id));
        }
        if (ids.Count > 0)
            ShowTitle(ids.Contains(m_selectedTitle) ? m_selectedTitle : ids[0]);
    }

    private void ShowTitle(string id)
    {
        m_selectedTitle = id;
        var isWorn = id == Store.GetString("lord.title");
        var button = xButton("right/btn");
        foreach (var cell in xWidget<XList>("TitlePage/list"))
            cell.Object.SetActive("chosen", cell.Object.Name == id);
        xWidget<Sprite>("right/icon").SetLangSprite(TitleTable.GetString(id + ".icon"), keep_sclae: true);
        xLabel("right/get").SetTextKey("title_desc_" + id);
        xLabel("right/desc").SetTextKey(s_titleKindKeys.ElementAtOrDefault(TitleTable.GetInt(id + ".kind")) ?? "");
        button.Enabled = ownedTitles.ContainsKey(id);
        button.SetTextKey(isWorn && button.Enabled ? "title_uninstall" : "word_wear");
        var newTitle = isWorn ? "" : id;
        button.SetListener(() => GlobalManager.requestMgr.Request("LordAction.setLordTitle",
            JsonTree.Create("title", newTitle), (_, _, _, _) =>
            {
                Store.SetString("lord.title", newTitle);
                if (this != null)
                    ShowTitles();
            }));
    }
}
