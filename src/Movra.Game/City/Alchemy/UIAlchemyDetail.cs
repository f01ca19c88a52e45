namespace Movra.Game;

/// <summary>Shows one essence, which the player can convert or discard.</summary>
public class UIAlchemyDetail : PlayerScreen
{
    /// <param name="is_on_change">Whether another slot is already converting an essence.</param>
    public static void Show(string pos_id, JsonTree data, bool is_on_change) =>
        UIMgr.instance.ShowUI("AlchemyDetailUI",
            JsonTree.Create("pos_id", pos_id, "data", data, "is_on_change", is_on_change));

    protected override void Draw()
    {
        var (slot, id, end) = (Args.GetInt("pos_id"), Args.GetString("data.id"), Args.GetInt("data.end_time"));
        var title = Text("queue_info_7", UIAlchemy.EssenceRow(id).GetInt("lv"));
        var countdown = xWidget<XCountdown>("countdown");
        var box = xWidget<XZubViewBox>("vb");
        var isBlocked = end == 0 && Args.GetBool("is_on_change");
        box.showTip = false;
        box.SetItem(id, 1);
        SetText("title", title);
        SetText("itemName", Text("item_name_" + id));
        xButton("btn").SetTextKey(end > 0 ? "word_ok" : "alchemy_5");
        OnTap("btn",
            end > 0 ? CloseUI : isBlocked ? static () => ShowMessage("Maincity_422") : () =>
                City.AlchemyRun(slot, CloseAndRefresh));
        OnTap("del",
            () => UIMgr.instance.ShowOKCancelMessageBox(Text("alchemy_4", title),
                () => City.DelAlchemy(slot, CloseAndRefresh), null));
        countdown.StopCountDown();
        if (end > 0)
            countdown.StartCountdown(end - Now, CloseAndRefresh);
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
