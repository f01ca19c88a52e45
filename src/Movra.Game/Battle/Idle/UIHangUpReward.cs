namespace Movra.Game;

/// <summary>Shows groups of item icons in front of all screens and then lets them fly to the bag.</summary>
public class UIHangUpReward : CampaignScreen
{
    private const float HoverSeconds = 0.6f, FlightSeconds = 0.3f;

    private int m_activeGroups;

    public UIHangUpReward() => (uiType, modal, m_clickThrough, isNotice) = (UI_TYPE.TOP, MODAL_TYPE.NONE, true, true);

    /// <param name="parameters">"groups" contains lists of item ids; "spacing" is the vertical distance between the
    /// groups.</param>
    public static void Show(JsonTree parameters) => UIMgr.instance.ShowUI("HangUpRewardUI", parameters);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var (i, ids) in (e.ps.GetObject("groups") as IEnumerable
            ?? Array.Empty<object>()).OfType<IEnumerable>().Index())
            Fly([.. ids.OfType<string>()], i * e.ps.GetInt("spacing"));
        if (m_activeGroups == 0)
            CloseUI();
    }

    public override void OnClose(XEvent e)
    {
        m_activeGroups = 0;
        FindChild("flights")?.DestroyAllChildren();
        base.OnClose(e);
    }

    private void Fly(List<string> ids, int height)
    {
        var group = xSubObject("itemLists").Clone(FindChild("flights"));
        group.SetActive(true);
        group.Transform.LocalPosition += Vector3.UnitY * height;
        group.Need<XList>().Refill(ids, static (cell, id) => ShowItem(cell, new ID_Count(id, 1)));
        m_activeGroups++;
        Tween.Scale(group, Vector3.Zero, FlightSeconds).Delay(HoverSeconds);
        Tween.Position(group, xSubObject("bagPos").GetPosition(), FlightSeconds).Delay(HoverSeconds).Then(() =>
        {
            if (--m_activeGroups == 0)
                CloseUI();
        });
    }
}
