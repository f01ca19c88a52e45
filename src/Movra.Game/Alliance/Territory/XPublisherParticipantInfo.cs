namespace Movra.Game;

/// <summary>Who works on a building, and what the player can do there by his part in the work.</summary>
public sealed class XPublisherParticipantInfo : XUIBehaviour
{
    public enum Func_State
    {
        NULL,
        Dissolution,
        Join,
        Arrive,
    }

    public Func_State m_func_state { get; private set; }

    public void ShowUI(SiteTroopsScreen site)
    {
        m_func_state = site.joinMarchInfo != null
            ? Func_State.Arrive
            : site.isPublisher ? Func_State.Dissolution : Func_State.Join;
        var publisher = site.Members[0];
        Object.SetText("hero_name",
            XMapItem.Tagged(publisher.GetString("SgName"), UnionTexts.Escaped(publisher, "name")));
        XRallyInfoPanel.Fill(xWidget<XList>("list"), site.Members, (row, member) =>
        {
            row.Show(member, site.RowOf(member, "rally_function_21"));
            row.ShowWork(site.m_union_building_id, site.Site.Status);
        });
        UpdateBtnFunction(site);
    }

    private void UpdateBtnFunction(SiteTroopsScreen site)
    {
        var leads = m_func_state == Func_State.Dissolution;
        Offer("btnFunc", m_func_state != Func_State.Arrive, leads ? site.Dissolve : site.SendTroops);
        xButton("btnFunc").SetButtonSpriteName(leads ? "btn_chengse" : "btn_lvse");
        xButton("btnFunc").SetTextKey(leads ? "rally_function_19" : "rally_function_27");
        Offer("btnChangeDefenseTeam", !leads, site.ChangeDefence);
        Offer("btnBack", m_func_state == Func_State.Arrive, site.GoBack);
        Offer("btnSupplyTroops", site.CanSupply, site.SupplyTroops);
    }

    private void Offer(string button, bool isShown, Action handler)
    {
        Object.SetActive(button, isShown);
        xSubObject(button).SetListener(handler);
    }
}
