/*
 * Lists the items that shorten a march and keeps a timer to its arrival. Draw takes the end time
 * from the arguments and calls UpdateUI, which rebuilds the rows; SmartUpdate then only switches
 * their buttons on and off. OnMarchUpdate brings a new end time after an item is used. The march
 * need not be in the player's queue: whatever depends on Queued then hides or falls back to the
 * arguments.
 */
namespace Movra.Game;

/// <summary>Lets the player speed up a march with items, call it back or change its emoji.</summary>
public class UISpeedMarch : WorldScreen
{
    private const int SpeedItemType = 100, RallySpeedItemType = 200;

    // The time until which each item's button stays disabled after a tap.
    private readonly Dictionary<string, int> m_disabledUntil = [];
    /// <summary>
    /// The end time in force. It starts as the argument "eTime" and is replaced by each accepted
    /// update, so the argument can be out of date.
    /// </summary>
    private int m_endTime;

    private string marchId => Args.GetString("marchId");

    private MARCH_TP marchTp => (MARCH_TP)Args.GetInt("marchTp");

    private bool IsReturning => (MarchTo)Args.GetInt("marchTo") == MarchTo.MARCH_TO_BACK;

    /// <summary>
    /// Searches the queue on each access. It is null when the march isn't there, and two reads can
    /// differ if the queue changes between them.
    /// </summary>
    private QueuedMarch? Queued => World.GetMarchInfo(marchId) is { } entry ? new QueuedMarch(entry) : null;

    /// <summary>
    /// Empty for a rally's own march, which therefore gets no free item.
    /// </summary>
    private string FreeItem =>
        marchTp == MARCH_TP.MARCH_TP_MASS_PUBLISH ? "" : Player.Need<HallowController>().FreeItemId;

    public static void Show(string marchId)
    {
        // A staying army has no travel time to shorten, so for it, as for an unknown id, no screen
        // opens.
        if (World.GetMarchInfo(marchId) is { } entry
            && new QueuedMarch(entry) is { Phase: MarchTo.MARCH_TO_OUT or MarchTo.MARCH_TO_BACK } march)
            Show(marchId, entry.GetInt("sTime"), entry.GetInt("eTime"), (int)march.Phase, (int)march.Type,
                march.RallyId);
    }

    /// <param name="cb">Called with the march's updated entry after each item.</param>
    public static void Show(
        string marchId, int startTime, int endTime, int marchTo, int marchTp = 0, string massId = "",
        XUIEventCallback? cb = null) =>
        Open("SpeedMarchUI", "marchId", marchId, "sTime", startTime, "eTime", endTime, "marchTo", marchTo, "marchTp",
            marchTp, "massId",
            massId, "cb", cb);

    [Callable]
    public void OnMarchUpdate(JsonTree info)
    {
        // Accepts updates of this march, and updates of its rally, which come without a march id. Ignores updates of
        // the rally's other marches.
        var (isThisMarch, rallyId) = (info.GetString("marchId") == marchId, info.GetString("massId"));
        if (!isThisMarch && (info.GetString("marchId") != "" || rallyId == "" || rallyId != Args.GetString("massId")))
            return;
        m_endTime = info.GetInt("endTime");
        UpdateUI();
    }

    [Callable]
    public void UpdateUI()
    {
        // Closes one frame later, because the rest of this method and of Draw still has to run.
        // The timer's start comes from the queue if possible, otherwise from the arguments.
        if (Now >= m_endTime || Queued is { Phase: not (MarchTo.MARCH_TO_OUT or MarchTo.MARCH_TO_BACK) })
            NextFrame(_ => CloseUI());
        else
            xSubObject("UpInfo")
                .StartTimer(m_endTime - Now, m_endTime - (Queued?.Entry ?? Args).GetInt("sTime"), CloseUI);
        var items =
            City.GetItemListByType(marchTp == MARCH_TP.MARCH_TP_MASS_PUBLISH ? RallySpeedItemType : SpeedItemType);
        List("list").Resize(items.Count);
        foreach (var (index, item) in items.Index())
            ShowItem(List("list")[index].Object, item);
        // Sets the buttons of the rebuilt rows now instead of at the next regular update.
        SmartUpdate();
        SetText("label_target", Queued?.TargetText ?? "");
        SetSprite("sp_emoji", MarchEmoji.SpriteOf(Queued?.Entry.GetString("emoji") ?? "") ?? "btn_lvjiahao");
        SetActive("buttomInfo", Queued != null);
        // Needs a queue entry that isn't returning, and excludes a rally's own march on its way
        // out, for which Recall does nothing. The argument is tested too, as the screen may have
        // been opened for a returning march.
        SetActive("btnBack", !IsReturning
            && Queued is { Phase: not MarchTo.MARCH_TO_BACK } and not { Phase: MarchTo.MARCH_TO_OUT, Type: MARCH_TP.MARCH_TP_MASS_PUBLISH });
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // The march list may still show the old times.
        Refresh("MarchInfoUI");
    }

    /// <summary>
    /// Shows an item in a row made from the template "speedoffer", names the row after the item, and returns the row's
    /// button.
    /// </summary>
    internal static Button ShowOffer(SceneObject row, JsonTree item, bool isBought, string useKey)
    {
        // The name is more than a label: SmartUpdate reads the item's id back from it.
        var (id, button) = (row.Name = item.GetString("id"), row.GetWidget<Button>("BuyBtn"));
        row.GetWidget<XZubViewBox>("vb").SetItem(id, Items.GetItemCount(id));
        row.SetText("name", Text(item.GetString("name")));
        row.SetText("desc", Text(item.GetString("describe")));
        row.SetText("NeedResNum", City.ItemIdGetItemSell(id));
        row.SetActive("cost", isBought);
        button.SetButtonSpriteName(isBought ? "btn_orange" : "btn_green");
        button.SetText(isBought ? "" : Text(useKey));
        return button;
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The bag changes the item counts, and the hallows are watched as well because the free
        // item's id comes from HallowController.
        RedrawOn(UpdateUI, BagPath, "lord.hallows");
        OnTap("btnBack", () => Queued?.Recall());
        OnTap("btnEmoji", () => SetActive("ContainerEmojiList", !xSubObject("ContainerEmojiList").ActiveSelf));
        MarchEmoji.FillPicker(List("emojis"), id =>
            MarchEmoji.Change(marchId, Queued?.Entry.GetString("emoji") ?? "", id,
                () => SetActive("ContainerEmojiList", false)));
        xSubObject("label_target").SetListener(() =>
        {
            if (Queued?.Target is var (k, x, y))
                GoTo(k, x, y);
        });
    }

    protected override void Draw()
    {
        (m_endTime, m_waitInterval) = (Args.GetInt("eTime"), 0.5f);
        // Forgets the taps of an earlier opening, so all buttons start without a delay.
        m_disabledUntil.Clear();
        SetActive("ContainerEmojiList", false);
        UpdateUI();
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        foreach (var row in List("list"))
        {
            var id = row.Object.Name;
            // Besides the delay, a pending order blocks the button, and so does an item that is
            // neither available nor for sale. The comparison is strict: a tap at 50 stores 51, and
            // the button returns at 52.
            row.GetWidget<Button>("BuyBtn").Enabled = m_disabledUntil.GetValueOrDefault(id) < Now
                && !Player.Need<ZubSocketController>().IsOrderPending(id)
                && (IsAvailable(id) || City.ItemIdGetItemSell(id) > 0);
        }
    }

    private bool IsAvailable(string item) => Items.GetItemCount(item) > 0 || item == FreeItem;

    private void ShowItem(SceneObject row, JsonTree item)
    {
        var id = item.GetString("id");
        var price = City.ItemIdGetItemSell(id);
        // The price appears only if the item is neither owned nor free and has one. An item with
        // no price keeps the label for using it, but SmartUpdate disables its button.
        ShowOffer(row, item, !IsAvailable(id) && price > 0, id == FreeItem
            ? "word_freeofcharge" : "teleport_function_16")
            .SetListener(() =>
            {
                // Checks the stock again at the tap, since it may have changed after the row was
                // drawn.
                if (!IsAvailable(id) && !Shortage.CheckAffordable("D", price, "msg_code_2"))
                    return;
                m_disabledUntil[id] = Now + 1;
                // Disables the button at once, before the request goes out, so a quick second tap
                // can't send another.
                SmartUpdate();
                var cb = Args.GetObject("cb") as XUIEventCallback;
                // The rally's id is left out for joined marches and for type 0, the default when
                // the caller gives none. Without a callback, -1 stands in for the message number.
                World.ReqMarchQuick(
                    marchId, id, marchTp is 0 or MARCH_TP.MARCH_TP_MASS_JOIN ? "" : Args.GetString("massId"),
                    cb == null ? -1
                        : ZubMsgNo.ACK_MARCH_QUEUE_INFO, cb);
            });
    }
}
