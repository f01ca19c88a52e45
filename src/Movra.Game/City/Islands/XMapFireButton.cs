/*
 * Keeps a button above the island whose state is WaitUnlock and turns a tap into the same
 * ClickDiKuai event that a tap on that island's plots fires. Position updates look the island up
 * again through CTOMapDataController, and hide the button if there is none or its object is
 * inactive.
 */
namespace Movra.Game;

/// <summary>The button with crossed swords above the island that can be conquered next.</summary>
public sealed class XMapFireButton : XSmartBehaviour, IClickReceiver
{
    private static EventController Events => GlobalManager.instance.eventService;

    private static string? WaitingIsland => CTOMapDataController.instance?.NextConquerableIsland;

    public void OnClick() => Events.FireEvent(CommonEventName.ClickDiKuai, JsonTree.Create("idu", WaitingIsland));

    protected override void OnStart()
    {
        Events.SetEventListener(CommonEventName.UpdateFireButtonPos, this, OnUpdateFireButtonPos);
        Events.SetEventListener(CommonEventName.ShowFireBtn, this, e => Show(e.ps.GetBool("isShow")));
    }

    private void OnUpdateFireButtonPos(XEvent e)
    {
        if (WaitingIsland is not { } islandNumber
            || CTOMapController.Current?.GetMapIduObj(islandNumber) is not { ActiveSelf: true } islandObject)
        {
            Show(false);
            return;
        }
        var island = islandObject.Need<XMapIdu>();
        // The rising animation clears isInAction before it fires UpdateFireButtonPos, so the
        // button appears then.
        Show(!island.isInAction);
        Object.SetPosition(island.fireBtnPoint.GetPosition());
    }

    private void Show(bool isShown)
    {
        // Only this child and the collider are switched.
        Object.Need("sp").SetActive(isShown);
        Object.Need<Collider>().Enabled = isShown;
    }
}
