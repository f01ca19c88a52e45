namespace Movra.Game;

/// <summary>
/// A table of levels whose columns are spread over several pages, because they don't fit side by side.
/// </summary>
public abstract class UIBuildingPageDetail(params LevelTableColumn[] columns) : UIBuildingDetail(columns)
{
    /// <summary>The current page, starting at 1.</summary>
    protected int m_page { get; set; } = 1;

    protected int TotalPage => LastPage;

    protected override int Page => m_page;

    public override void OnShow(XEvent e)
    {
        m_page = 1;
        base.OnShow(e);
    }

    protected override void InitBtn()
    {
        base.InitBtn();
        m_toggle_next.SetListener(NextPageAction);
        m_toggle_last.SetListener(LastPageAction);
    }

    protected override void NextPageAction() => TurnToPage(m_page + 1);

    protected override void LastPageAction() => TurnToPage(m_page - 1);

    protected override void UpdateTitle(string tab)
    {
        TogglePageTitle();
        base.UpdateTitle(tab);
    }

    /// <summary>Shows the column titles of the current page and hides those of the other pages.</summary>
    protected virtual void TogglePageTitle()
    {
        SetPageButtonActive();
        var page = 0;
        foreach (var titles in xSubObject("EffectShow").GetSubObjects())
            titles.SetActive(++page == m_page);
    }

    protected override XList GetListByPage()
    {
        for (var page = 1; page <= TotalPage; page++)
            GetPageList(page).Object.SetActive(page == m_page);
        var list = GetPageList(m_page);
        list.Clear();
        return list;
    }

    protected void SetPageButtonActive() => ShowPager(m_page != 1, m_page != TotalPage);

    protected void ShowPager(bool hasPrevious, bool hasNext)
    {
        m_toggle_last.Object.SetActive(hasPrevious);
        m_toggle_next.Object.SetActive(hasNext);
        xSubObject("buttom").SetActive(hasPrevious || hasNext);
        xLabel("page").Text = $"{m_page} / {TotalPage}";
    }

    protected void TurnToPage(int page)
    {
        if (page < 1 || page > TotalPage)
            return;
        m_page = page;
        ToggleAction();
    }

    private XList GetPageList(int page) => xWidget<XList>(page == 1 ? "list" : "list_" + page);
}
