namespace Movra.Game;

/// <summary>
/// Has two pages: the player's achievements, each with up to five stars, and the titles that a player can earn and
/// wear.
/// </summary>
public class UIAchievement : ActorScreen
{
    private const int MaxStars = 5;

    private static readonly string[] s_titleKindKeys = ["", "title_forever", "Maincity_240", "arena_tips25"];

    private JsonTree achData = JsonTree.Empty;

    /// <summary>
    /// The titles that the player owns, by ID. They may be outdated until the title page reloads them.
    /// </summary>
    private JsonTree titleData = JsonTree.Empty;
    private bool areTitlesOld;
    private string m_selectedTitle = "";
    private UIToggleEx tabs = null!;

    private static JsonTree Titles => ConfigManager.Table("lord_title");

    public static void Show() => FetchAchievements(static view => UIMgr.instance.ShowUI("AchievementUI", view));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        StoreAchievements(e.ps);
        m_selectedTitle = "";
        tabs.SetTab("Achievement");
        Poll(() => FetchAchievements(WhileOpen(view =>
        {
            StoreAchievements(view);
            ShowSelectedTab();
        })));
    }

    protected override void OnStart()
    {
        base.OnStart();
        tabs = xWidget<UIToggleEx>("Toggle").SetListener(ShowSelectedTab);
    }

    /// <summary>
    /// Stores new achievements, and marks the titles as outdated, because a new star may have earned a title.
    /// </summary>
    private void StoreAchievements(JsonTree view) => (achData, areTitlesOld) = (view, true);

    private static void FetchAchievements(UIEventCallback loaded) => GlobalManager.requestMgr.Request(
        "LordAction.lordAchievementView", new JsonTree(), (_, _, _, view) => loaded(view));

    private static void FillAchievement(SceneObject cell, string type, int level, int progress)
    {
        var levels = ConfigManager.Row("lord_achievement", type);
        var next = levels.GetSubJsonTree($"{level + 1}");
        for (var star = 1; star <= MaxStars; star++)
            cell.GetWidget<Sprite>($"star/star{star}")
                .SetSpriteName(star <= level ? "image_xingxing" : "image_xingxingdi");
        cell.GetWidget<Sprite>("icon").SetSpriteName(levels.GetString("1.icon"));
        cell.Need("progress").SetActive(next != null);
        cell.Need("compTip").SetActive(next == null);
        var shownLevel = next == null ? level : level + 1;
        var goal = levels.GetInt($"{shownLevel}.params.num");
        cell.GetWidget<Label>("name").SetTextKey($"achievement_name_{type}_{shownLevel}");
        cell.GetWidget<Label>("desc").Text =
            string.Format(CultureInfo.InvariantCulture, Localization.Get($"achievement_desc_{type}_{shownLevel}"),
                $"{goal:N0}");
        cell.GetWidget<ProgressBar>("slider").Value = (float)progress / Math.Max(1, goal);
        cell.GetWidget<Label>("slider/lbl").Text = NumberFormat.Fraction(progress, goal);
        cell.GetWidget<Label>("diamond").Text = $"X{next?.GetInt("reward.D")}";
    }

    private void ShowSelectedTab()
    {
        if (tabs.currentTab!.Name != "Title")
        {
            ShowAchievements();
        }
        else if (!areTitlesOld)
        {
            ShowTitles();
        }
        else
        {
            GlobalManager.requestMgr.Request("LordAction.lordTitleView", new JsonTree(), (_, _, _, owned) =>
            {
                (titleData, areTitlesOld) = (owned, false);
                if (this != null)
                    ShowSelectedTab();
            });
        }
    }

    private void ShowPage(bool isTitles)
    {
        xLabel("TitleName").SetTextKey(isTitles ? "word_title" : "word_achievement");
        xSubObject("AchPage").SetActive(!isTitles);
        xSubObject("TitlePage").SetActive(isTitles);
    }

    private void ShowAchievements()
    {
        ShowPage(isTitles: false);
        // Ignores keys of the reply that aren't achievements, such as the diamonds for a level that has just been
        // reached.
        var types = achData.GetKeys().FindAll(type => ConfigManager.Table("lord_achievement").ContainsKey(type));
        var list = xWidget<XList>("AchPage/scroll/list");
        list.Resize(types.Count);
        foreach (var (i, type) in types.Index())
            FillAchievement(list[i].Object, type, achData.GetInt(type + ".lv"), achData.GetInt(type + ".cur"));
    }

    private void ShowTitles()
    {
        ShowPage(isTitles: true);
        var ids = Titles.GetKeys().OrderBy(id => Titles.GetInt(id + ".sort")).ToList();
        var list = xWidget<XList>("TitlePage/list");
        list.Resize(ids.Count);
        foreach (var (i, id) in ids.Index())
        {
            var banner = list[i].Object.GetWidget<Sprite>("banner");
            banner.SetLangSprite(Titles.GetString(id + ".icon"), keep_sclae: true);
            banner.SetGrey(!titleData.ContainsKey(id));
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
        xWidget<Sprite>("right/icon").SetLangSprite(Titles.GetString(id + ".icon"), keep_sclae: true);
        xLabel("right/get").SetTextKey("title_desc_" + id);
        xLabel("right/desc").SetTextKey(s_titleKindKeys.ElementAtOrDefault(Titles.GetInt(id + ".kind")) ?? "");
        button.Enabled = titleData.ContainsKey(id);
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
