namespace Movra.Game;

/// <summary>A table of levels with more columns than fit side by side.</summary>
public abstract class UIBuildingPageDetail(params DetailColumn[] columns) : UIBuildingDetail(columns)
{
    private int m_page = 1;

    protected override int Page => m_page;

    private int TotalPage => Shown.Select(column => column.Page).DefaultIfEmpty(1).Max();

    public override void OnShow(XEvent e)
    {
        m_page = 1;
        base.OnShow(e);
    }

    protected override void UpdateUI(string type)
    {
        m_page = Math.Min(m_page, TotalPage);
        m_toggle_next.Object.SetActive(m_page != TotalPage);
        m_toggle_last.Object.SetActive(m_page != 1);
        base.UpdateUI(type);
    }

    protected override void InitBtn()
    {
        base.InitBtn();
        m_toggle_next.SetListener(() => Turn(1));
        m_toggle_last.SetListener(() => Turn(-1));
    }

    private void Turn(int step)
    {
        if (m_page + step < 1 || m_page + step > TotalPage)
            return;
        m_page += step;
        ToggleAction();
    }
}
