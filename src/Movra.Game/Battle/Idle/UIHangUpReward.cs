namespace Movra.Game;

/// <summary>Lets groups of item icons hover in front of all screens, and then fly to the bag.</summary>
public class UIHangUpReward : CampaignScreen
{
    private const float HoverSeconds = 0.6f, FlightSeconds = 0.3f;

    private int m_flying;

    public UIHangUpReward() => (uiType, modal, m_clickThrough, isNotice) = (UI_TYPE.TOP, MODAL_TYPE.NONE, true, true);

    /// <param name="msg">"groups" of item ids, and the "spacing" between them.</param>
    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("HangUpRewardUI", msg);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var (i, ids) in (e.ps.GetObject("groups") as IEnumerable
            ?? Array.Empty<object>()).OfType<IEnumerable>().Index())
            Fly([.. ids.OfType<string>()], i * e.ps.GetInt("spacing"));
        if (m_flying == 0)
            CloseUI();
    }

    public override void OnClose(XEvent e)
    {
        m_flying = 0;
        FindChild("flights")?.DestroyAllChildren();
        base.OnClose(e);
    }

    private void Fly(List<string> ids, int height)
    {
        var group = xSubObject("itemLists").Clone(FindChild("flights"));
        group.SetActive(true);
        group.Transform.LocalPosition += Vector3.UnitY * height;
        group.Need<XList>().Refill(ids, static (cell, id) => ShowItem(cell, new ID_Count(id, 1)));
        m_flying++;
        Tween.Scale(group, Vector3.Zero, FlightSeconds).Delay(HoverSeconds);
        Tween.Position(group, xSubObject("bagPos").GetPosition(), FlightSeconds).Delay(HoverSeconds).Then(() =>
        {
            if (--m_flying == 0)
                CloseUI();
        });
    }
}
