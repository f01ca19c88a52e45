/*
 * Shows the essence passed to Show, whose end time decides what the screen offers: above 0 it is
 * being converted and the main button only closes the screen, while at 0 the button starts the
 * conversion. Converting, discarding and the end of the countdown all finish in CloseAndRefresh,
 * which also updates the chests in UIAlchemy.
 */
namespace Movra.Game;

/// <summary>Shows one essence, which the player can convert or discard.</summary>
public class UIAlchemyDetail : PlayerScreen
{
    /// <param name="is_on_change">Whether another slot is already converting an essence.</param>
    public static void Show(string slotId, JsonTree data, bool is_on_change) =>
        UIMgr.instance.ShowUI("AlchemyDetailUI",
            JsonTree.Create("pos_id", slotId, "data", data, "is_on_change", is_on_change));

    protected override void Draw()
    {
        var (slot, id, endTime) = (Args.GetInt("pos_id"), Args.GetString("data.id"), Args.GetInt("data.end_time"));
        var title = Text("queue_info_7", UIAlchemy.EssenceRow(id).GetInt("lv"));
        var countdown = xWidget<XCountdown>("countdown");
        var itemBox = xWidget<XZubViewBox>("vb");
        // The flag is also true if this slot is the one converting, so the end time must be 0 too.
        var isBlocked = endTime == 0 && Args.GetBool("is_on_change");
        itemBox.showTip = false;
        itemBox.SetItem(id, 1);
        SetText("title", title);
        SetText("itemName", Text("item_name_" + id));
        xButton("btn").SetTextKey(endTime > 0 ? "word_ok" : "alchemy_5");
        // A blocked essence keeps its button, but a tap only repeats the message shown on opening.
        OnTap("btn",
            endTime > 0 ? CloseUI : isBlocked ? static () => ShowMessage("Maincity_422") : () =>
                City.AlchemyRun(slot, CloseAndRefresh));
        OnTap("del",
            () => UIMgr.instance.ShowOKCancelMessageBox(Text("alchemy_4", title),
                () => City.DelAlchemy(slot, CloseAndRefresh), null));
        // Stops a countdown from an earlier draw, which could otherwise overwrite the fixed
        // duration below.
        countdown.StopCountDown();
        if (endTime > 0)
            countdown.StartCountdown(endTime - Now, CloseAndRefresh);
        else
            SetText("countdown", NumberFormat.Duration(UIAlchemy.EssenceRow(id).GetInt("change_time")));
        if (isBlocked)
            ShowMessage("Maincity_422");
    }

    private void CloseAndRefresh()
    {
        CloseUI();
        Refresh("AlchemyUI");
    }
}
