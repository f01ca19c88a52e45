namespace Movra.Game;

/// <summary>Shows who works on a building, and the buttons for the player's own role in the work.</summary>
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
            XMapItem.WithAllianceTag(publisher.GetString("SgName"), UnionTexts.Escaped(publisher, "name")));
        XRallyInfoPanel.Fill(xWidget<XList>("list"), site.Members, (row, member) =>
        {
            row.Show(member, site.CreateRowOptions(member, "rally_function_21"));
            row.ShowWork(site.m_union_building_id, site.Site.Status);
        });
        UpdateBtnFunction(site);
    }

    private void UpdateBtnFunction(SiteTroopsScreen site)
    {
        var isLeader = m_func_state == Func_State.Dissolution;
        SetButton("btnFunc", m_func_state != Func_State.Arrive, isLeader ? site.DismissTroops : site.SendTroops);
        xButton("btnFunc").SetButtonSpriteName(isLeader ? "btn_chengse" : "btn_lvse");
        xButton("btnFunc").SetTextKey(isLeader ? "rally_function_19" : "rally_function_27");
        SetButton("btnChangeDefenseTeam", !isLeader, site.ChangeDefence);
        SetButton("btnBack", m_func_state == Func_State.Arrive, site.RecallTroops);
        SetButton("btnSupplyTroops", site.CanSupply, site.SupplyTroops);
    }

    private void SetButton(string button, bool isShown, Action handler)
    {
        Object.SetActive(button, isShown);
        xSubObject(button).SetListener(handler);
    }
}
