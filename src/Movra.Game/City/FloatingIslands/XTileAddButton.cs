namespace Movra.Game;

/// <summary>The sign on the shore that has a floating island hauled in, once.</summary>
public sealed class XTileAddButton : XSmartBehaviour, IClickReceiver
{
    private const string Prefix = "jiaosuoji_pos_";

    public void OnClick()
    {
        GlobalManager.instance.eventService.FireEvent("ShowJiaoSuoJi",
            JsonTree.Create("id", Object.Name[Prefix.Length..], "isShow", true));
        Object.Need("renderObj").SetActive(false);
        Object.Need<BoxCollider>().Enabled = false;
    }
}
