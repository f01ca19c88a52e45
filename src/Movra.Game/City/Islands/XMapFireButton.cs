namespace Movra.Game;

/// <summary>The crossed swords above the island that can be conquered next.</summary>
public sealed class XMapFireButton : XSmartBehaviour, IClickReceiver
{
    private static EventController Events => GlobalManager.instance.eventService;

    private static string? Waiting => CTOMapDataController.instance?.WaitingIsland;

    public void OnClick() => Events.FireEvent(CommonEventName.ClickDiKuai, JsonTree.Create("idu", Waiting));

    protected override void OnStart()
    {
        Events.SetEventListener(CommonEventName.UpdateFireButtonPos, this, OnUpdateFireButtonPos);
        Events.SetEventListener(CommonEventName.ShowFireBtn, this, e => Show(e.ps.GetBool("isShow")));
    }

    private void OnUpdateFireButtonPos(XEvent e)
    {
        if (Waiting is not { } idu || CTOMapController.Current?.GetMapIduObj(idu) is not { ActiveSelf: true } place)
        {
            Show(false);
            return;
        }
        var island = place.Need<XMapIdu>();
        Show(!island.isInAction);
        Object.SetPosition(island.fireBtnPoint.GetPosition());
    }

    private void Show(bool isShown)
    {
        Object.Need("sp").SetActive(isShown);
        Object.Need<Collider>().Enabled = isShown;
    }
}
