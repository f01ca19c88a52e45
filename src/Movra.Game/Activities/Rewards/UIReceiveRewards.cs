namespace Movra.Game;

/// <summary>Shows items with a title and a tip, until the player presses the button.</summary>
public class UIReceiveRewards : XUI
{
    private JsonTree _parameters = JsonTree.Empty;

    public UIReceiveRewards() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="items">The counts by item id.</param>
    public static void Show(JsonTree items, string titleKey, string tipKey, string buttonKey, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI(
            "ReceiveRewardsUI",
            JsonTree.Create("items", items, "title", titleKey, "tip", tipKey, "btn_label", buttonKey, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _parameters = e.ps;
        xLabel("title").SetTextKey(_parameters.GetString("title"));
        xLabel("tip").SetTextKey(_parameters.GetString("tip"));
        xLabel("OK/Lbl").SetTextKey(_parameters.GetString("btn_label"));
        xWidget<XList>("itemList").ShowItems(_parameters.GetSubJsonTree("items", JsonTree.Empty));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("OK").SetListener(() =>
        {
            (_parameters.GetObject("cb") as StdCallbackFunc)?.Invoke();
            CloseUI();
        });
    }
}
