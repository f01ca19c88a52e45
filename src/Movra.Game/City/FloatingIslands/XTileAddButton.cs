namespace Movra.Game;

/// <summary>
/// A sign on the shore. Tapping it starts the winch that pulls in a floating island, and hides the sign.
/// </summary>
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
