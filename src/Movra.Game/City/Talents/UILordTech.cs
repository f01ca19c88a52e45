/*
 * Requests the talent data first and opens the screen from the callback of that request. Draw then
 * fills a grid of four columns with the configured talents, adds the lines and points that connect
 * them, and shows the unspent and used points. It runs again when the watched store paths change.
 * Tapping a cell opens UIUpgradeTech, where points are spent on that talent.
 */
namespace Movra.Game;

/// <summary>
/// Shows the lord's talents of all types as one tree, and the points spent on the current talent page. The player can
/// save different choices of talents on different pages.
/// </summary>
public class UILordTech : TalentScreen
{
    private const int Columns = 4;

    /// <summary>
    /// The name that the player gave the current talent page, or a default name with the page's number.
    /// </summary>
    internal static string PageName => Store.GetString("genius_page.genius_name") is { Length: > 0 } name
        ? Markup.Escape(name)
        : Text("Maincity_273", Store.GetInt("genius_page.current_page"));

    public static void Show(string techId) => Talents.GetLordGeniusInfo(
        new XUIEventCallback(null, _ => UIMgr.instance.ShowUI("LordTechUI", JsonTree.Create("techId", techId))));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // A screen can also close while the game shuts down or after the actor is gone, so both
        // are ruled out before the store is asked for unspent points.
        if (!GlobalManager.isQuitting && GlobalManager.main_actor != null && Store.GetInt("genius_point") > 0)
            ShowMessage("msg_talent_unused");
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "genius_point", "genius_page", "genius");
        Player.GetEventController().SetEventListener(CommonEventName.ChangeGeniusName, this, _ => UpdateBadge());
        OnTap("ResetGenius", static () =>
            UIUseItem.Show("SR1", 1, static choice => Talents.ResetLordGenius($"{choice.GetInt("type")}", null), 0));
        OnTap("DetailBtn", static () => UITip.ShowTextTip(Text("notice_change_talent")));
        foreach (var name in (ReadOnlySpan<string>)["PageAddBtn", "GemiusPage"])
            xSubObject(name).SetListener(UILordGeniusPage.Show);
    }

    protected override void Draw()
    {
        SetText("GeniusPointNum", Store.GetInt("genius_point"));
        SetText("PageName", PageName);
        SetText("PageGenius", Store.GetInt("genius_page.used_point"));
        SetActive("ResetGenius", Store.GetInt("genius_page.used_point") != 0);
        ShowTalents();
        UpdateBadge();
    }

    private void ShowTalents()
    {
        var cells = xWidget<XList>("list");
        var tree = new JsonTree();
        var talents = ConfigManager.GetConfig("kelda_genius").SubTrees()
            .SelectMany(static type =>
                type.Row.SubTrees().Select(talent => (Type: type.Key, Id: talent.Key, Rows: talent.Row)));
        // Each cell is named after its talent id, which is how the search for a task's target
        // finds it below. The same pass collects the level rows in tree, so LineList has to come
        // after it.
        cells.Fill(talents, (cell, talent) =>
        {
            (cell.Name, tree[talent.Id]) = (talent.Id, talent.Rows);
            cell.Need<XLordTechItem>().SetInfo(talent.Id, talent.Rows, City, LearntLevels, Columns);
            cell.SetListener(() =>
            {
                UIUpgradeTech.Show(talent.Id, talent.Type);
                XLordTechItem.Select(cells, talent.Id);
            });
        });
        UITechnologyTech.LineList(tree, xWidget<XList>("lineList"), LearntLevels, xWidget<XList>("pointList"), Columns);
        // The waiting task is only read here, not cleared: UIUpgradeTech still needs it to point
        // at its upgrade button and clears it there.
        if (TaskManager.instance.waitTask?.target is { Length: > 0 } target
            && cells.Object.FindSubObject(target) is { } targetCell)
        {
            xWidget<ScrollView>("Panel").SetSceneObjectOnView(targetCell, instant: true);
            ArrowManager.ShowArrowAtObj(targetCell, ArrowDirection.RIGHT, "", 0, null);
        }
    }

    /// <summary>
    /// The badge shows while at least one entry of the name list is null or empty.
    /// </summary>
    private void UpdateBadge() => SetActive("tips", Talents.geniusNameList.Exists(string.IsNullOrEmpty));
}
