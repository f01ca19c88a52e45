namespace Movra.Game;

/// <summary>Lists all titles. The player can use one that he owns.</summary>
public class UILordTitle : LordScreen
{
    private JsonTree _owned = JsonTree.Empty;
    private string m_selected_title = "";

    private static LordTitleController Titles => Player.GetLordTitleController();

    public static void Show() => Titles.GetLordTitleView(static reply => UIMgr.instance.ShowUI("LordTitleUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (_owned, m_selected_title) = (e.ps.Clone(), Titles.GetLordTitle());
        UpdateUI();
        if (List("titles").FirstOrDefault(static cell => cell.Object.Need("selected").ActiveSelf) is { } current)
            xWidget<ScrollView>("scroll").Show(current.Object, instant: true);
    }

    public void UpdateUI()
    {
        var current = Titles.GetLordTitle();
        SetActive("cur_title/icon", current.Length > 0);
        SetActive("cur_title/none", current.Length == 0);
        if (current.Length > 0)
            xWidget<Sprite>("cur_title/icon")
                .SetLangSprite(ConfigManager.Row("lord_title", current).GetString("icon"), true);
        List("titles").Fill(ConfigManager.Table("lord_title").SubTrees(), (cell, title) =>
        {
            var banner = cell.GetWidget<Sprite>("banner");
            banner.SetLangSprite(title.Row.GetString("icon"), true);
            banner.SetGrey(!_owned.ContainsKey(title.Key));
            cell.Need<XTitleLable>().SetTextKey("title_desc_" + title.Key);
            cell.Need<XTitleLable>().SetTitle(
                title.Key == current ? "title_toWear" : _owned.ContainsKey(title.Key)
                ? "tovik_mount_1" : "word_locked");
            cell.SetActive("selected", title.Key == m_selected_title);
            cell.SetListener(() =>
            {
                m_selected_title = title.Key;
                UpdateUI();
            });
        });
        xButton("btn_set").SetEnabled(_owned.ContainsKey(m_selected_title));
        Object.SetTextKey("btn_set", current.Length > 0 && m_selected_title == current
            ? "title_uninstall" : "word_replacement");
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_set", () =>
        {
            var newTitle = m_selected_title == Titles.GetLordTitle() ? "" : m_selected_title;
            Titles.SetLordTitle(newTitle, new XUIEventCallback(null, _ =>
            {
                Titles.SetLordTitle(newTitle);
                UpdateUI();
            }));
        });
    }
}
