namespace Movra.Game;

/// <summary>Lists the lord's talent pages. The player can switch to a page, rename it or unlock the next one.</summary>
public class UILordGeniusPage : LordScreen
{
    private static readonly string[] s_purposeKeys = ["pack_type_3", "talent_develop", "talent_plunder"];

    public static int MAX_PAGE => ConfigManager.Table("kelda_genius_funtion").Count is > 0 and var count ? count : 5;

    private static LordGeniusController Talents => Player.Need<LordGeniusController>();

    public static void Show() =>
        Talents.GeniusPageView(static reply => UIMgr.instance.ShowUI("LordGeniusPageUI", reply));

    /// <summary>Returns the name that a page has until the player renames it.</summary>
    public static string DefaultName(int page) =>
        Text("Maincity_273", page)
            + (page >= 1 && page <= s_purposeKeys.Length ? $" ({Text(s_purposeKeys[page - 1])})" : "");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps);
    }

    private void Reload(JsonTree _) => Talents.GeniusPageView(Draw);

    private void Draw(JsonTree data)
    {
        var pages = data.GetSubJsonTree("genius_pages_info") is { } pagesByKey
            ? [.. pagesByKey.Values.OfType<JsonTree>()]
            : data.GetSubJsonTreeList("genius_pages_info");
        var current = data.GetInt("current_page");
        List("pages").Fill(Enumerable.Range(1, MAX_PAGE), (cell, pageNumber) =>
        {
            var page = pages.ElementAtOrDefault(pageNumber - 1);
            var name = page?.GetString("name") ?? "";
            var button = cell.GetWidget<Button>("Btn");
            var displayName = name.Length > 0 ? name : DefaultName(pageNumber);
            cell.SetText("PageName", Markup.Escape(displayName));
            cell.SetActive("GemiusPage", page is not null);
            cell.SetActive("GemiusLock", page is null);
            cell.SetActive("NameBtn", page is not null);
            cell.SetActive("tips", name.Length == 0);
            cell.SetActive("selected", pageNumber == current);
            cell.SetActive("Btn", pageNumber != current);
            cell.SetText("PageGenius", $"{page?.GetInt("used_point")}");
            cell.SetText("PageNotUsePoint", page is null ? "" : Text("Maincity_449") + page.GetInt("not_use_point"));
            cell.Need("NameBtn")
                .SetListener(() =>
                    UIGeniusPageChangeName.Show(pageNumber, displayName, UIGeniusPageChangeName.TalentPage, Reload));
            button.SetButtonSpriteName(page is null ? "btn_chengse" : "btn_lvse");
            button.SetTextKey(page is null ? "word_unlock" : "word_use");
            var isUsable = pageNumber <= pages.Count + 1;
            button.SetEnabled(isUsable);
            button.SetListener(page is null
                ? () => Talents.GeniusPageUnlock(1, Reload, true)
                : () => Talents.GeniusPageSwitch(pageNumber, _ => CloseUI()));
        });
    }
}
