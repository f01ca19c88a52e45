namespace Movra.Game;

/// <summary>
/// Shows a reward with a title and an explanation: a compensation that can be claimed from the server, or the reward
/// for upgrading the castle.
/// </summary>
public class UICompensation : XUI
{
    private const string Screen = "CompensationUI";

    private CompensationType compensationType;
    private JsonTree m_data = JsonTree.Empty;

    public UICompensation() => (modal, isNeedGoBack) = (MODAL_TYPE.MODAL_WITH_DARK, true);

    public enum CompensationType
    {
        /// <summary>A compensation, which is loaded from the server and has to be claimed there.</summary>
        carriage = 0,

        /// <summary>The reward for a castle upgrade, which the player has already received.</summary>
        castleUpgrade = 1,
    }

    private static CompensationController Controller => GlobalManager.main_actor!.Need<CompensationController>();

    private JsonTree Items => m_data.GetSubJsonTree("item_list", JsonTree.Empty);

    /// <param name="title">The localization key of the title. <paramref name="tips"/> and <paramref name="btn_name"/>
    /// are keys, too.</param>
    public static void Show(CompensationType type, string title, string tips, string btn_name, JsonTree? item_list) =>
        LoadAndShow(type, title, tips, btn_name, item_list, static args => UIMgr.instance.ShowUI(Screen, args));

    /// <summary>Shows the compensation that can be claimed from the server.</summary>
    /// <param name="inQueue">Whether to wait until earlier popups have closed.</param>
    public static void ShowUnclaimed(bool inQueue) =>
        (inQueue ? ShowQueue : (Action<CompensationType, string, string, string, JsonTree?>)Show)(
            CompensationType.carriage, "word_getProps", "Maincity_1_80", "s_word_receive", null);

    /// <summary>Like <see cref="Show"/>, but waits until earlier popups have closed.</summary>
    public static void ShowQueue(CompensationType type, string title, string tips, string btn_name,
        JsonTree? item_list) =>
            LoadAndShow(type, title, tips, btn_name, item_list,
                static args => UIShowQueueMgr.instance.ShowUI(Screen, args));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_data = e.ps.Clone();
        UpdateUI();
    }

    public void UpdateUI()
    {
        compensationType = (CompensationType)m_data.GetInt("type");
        xLabel("titleBG").SetTextKey(m_data.GetString("title"));
        xLabel("Tip").SetTextKey(m_data.GetString("tips"));
        xLabel("Get/Text").SetTextKey(m_data.GetString("btn_name"));
        var isReceived = compensationType != CompensationType.carriage;
        xButton("Get").SetListener(isReceived ? ShowItemsAndClose : () =>
            Controller.RequestCompensationTake(_ => ShowItemsAndClose()));
        xSubObject("Close").SetListener(isReceived ? ShowItemsAndClose : CloseUI);
        var list = xWidget<XList>("ItemList");
        var ids = Items.GetKeys();
        list.Resize(ids.Count);
        for (var i = 0; i < ids.Count; i++)
            list[i].Object.Need<XZubViewBox>().SetItem(ids[i], Items.GetInt(ids[i]), true, true);
    }

    private static void LoadAndShow(
        CompensationType type, string title, string tips, string btn_name, JsonTree? item_list, UIEventCallback show)
    {
        if (type == CompensationType.carriage)
            Controller.RequestCompensationView(reply => Open(reply.GetSubJsonTree("item_list")));
        else
            Open(item_list);

        void Open(JsonTree? items) => show(JsonTree.Create(
            "type", (int)type, "title", title, "tips", tips, "btn_name", btn_name,
            "item_list", items is { IsEmpty: false } ? items : null));
    }

    private void ShowItemsAndClose()
    {
        var areResources = compensationType != CompensationType.carriage
            && Items.GetKeys().TrueForAll(static id => id is "W" or "R" or "S" or "I" or "G");
        UITaskReward.Show(
            areResources ? JsonTree.Empty : Items, areResources ? Items : null,
            0, 0, UITaskReward.FlowType.ToMainUI, default, null, null, 0);
        UIMgr.instance.PlaySound("sound/click_finish", "Voice_Sound2");
        CloseUI();
    }
}
