namespace Movra.Game;

/// <summary>
/// Shows a reward with a title and a word about it: one that the server holds ready, or one that came with the castle's
/// level.
/// </summary>
public class UICompensation : XUI
{
    private const string Screen = "CompensationUI";

    private CompensationType compensationType;
    private JsonTree m_data = JsonTree.Empty;

    public UICompensation() => (modal, isNeedGoBack) = (MODAL_TYPE.MODAL_WITH_DARK, true);

    public enum CompensationType
    {
        /// <summary>Is fetched from the server, and has to be taken there.</summary>
        carriage = 0,

        /// <summary>The player has it already.</summary>
        castleUpgrade = 1,
    }

    private static CompensationController Compensations => GlobalManager.main_actor!.Need<CompensationController>();

    private JsonTree Items => m_data.GetSubJsonTree("item_list", JsonTree.Empty);

    /// <param name="title">The key of a text, as are <paramref name="tips"/> and <paramref name="btn_name"/>.</param>
    public static void Show(CompensationType type, string title, string tips, string btn_name, JsonTree? item_list) =>
        Prepare(type, title, tips, btn_name, item_list, static args => UIMgr.instance.ShowUI(Screen, args));

    /// <summary>Shows what the server holds ready.</summary>
    /// <param name="inQueue">After the popups before it.</param>
    public static void ShowWaiting(bool inQueue) =>
        (inQueue ? ShowQueue : (Action<CompensationType, string, string, string, JsonTree?>)Show)(
            CompensationType.carriage, "word_getProps", "Maincity_1_80", "s_word_receive", null);

    /// <summary>As <see cref="Show"/>, after the popups before it.</summary>
    public static void ShowQueue(CompensationType type, string title, string tips, string btn_name,
        JsonTree? item_list) =>
            Prepare(type, title, tips, btn_name, item_list,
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
        var isHeld = compensationType != CompensationType.carriage;
        xButton("Get").SetListener(isHeld ? Present : () => Compensations.RequestCompensationTake(_ => Present()));
        xSubObject("Close").SetListener(isHeld ? Present : CloseUI);
        var list = xWidget<XList>("ItemList");
        var ids = Items.GetKeys();
        list.Resize(ids.Count);
        for (var i = 0; i < ids.Count; i++)
            list[i].Object.Need<XZubViewBox>().SetItem(ids[i], Items.GetInt(ids[i]), true, true);
    }

    private static void Prepare(
        CompensationType type, string title, string tips, string btn_name, JsonTree? item_list, UIEventCallback show)
    {
        if (type == CompensationType.carriage)
            Compensations.RequestCompensationView(reply => Open(reply.GetSubJsonTree("item_list")));
        else
            Open(item_list);

        void Open(JsonTree? items) => show(JsonTree.Create(
            "type", (int)type, "title", title, "tips", tips, "btn_name", btn_name,
            "item_list", items is { IsEmpty: false } ? items : null));
    }

    private void Present()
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
