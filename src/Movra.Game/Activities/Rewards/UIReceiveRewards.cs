namespace Movra.Game;

/// <summary>Shows items with a title and a tip, until the player presses the button.</summary>
public class UIReceiveRewards : XUI
{
    private JsonTree mParams = JsonTree.Empty;

    public UIReceiveRewards() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="items">The counts by item id.</param>
    public static void Show(JsonTree items, string title, string tip, string btn_label, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI(
            "ReceiveRewardsUI",
            JsonTree.Create("items", items, "title", title, "tip", tip, "btn_label", btn_label, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        mParams = e.ps;
        xLabel("title").SetTextKey(mParams.GetString("title"));
        xLabel("tip").SetTextKey(mParams.GetString("tip"));
        xLabel("OK/Lbl").SetTextKey(mParams.GetString("btn_label"));
        xWidget<XList>("itemList").ShowItems(mParams.GetSubJsonTree("items", JsonTree.Empty));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("OK").SetListener(() =>
        {
            (mParams.GetObject("cb") as StdCallbackFunc)?.Invoke();
            CloseUI();
        });
    }
}
