namespace Movra.Game;

/// <summary>Base class of the dialogs in which the player selects a gift for a marriage or proposal.</summary>
public abstract class MarriageGiftScreen : MarriageScreen
{
    private ID_Count m_gift;
    private List<ID_Count> m_gifts = [];

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowGifts, BagPath, "user_info.score.D");
    }

    /// <summary>Shows the gifts for a knight's rank, with the first one selected.</summary>
    protected void FillGifts(JsonTree knight)
    {
        m_gifts = JsonTree.ToID_CountArray(LoverController.ChildRow(knight).SubTree("propose_need"));
        m_gift = m_gifts.FirstOrDefault();
        ShowGifts();
    }

    /// <summary>
    /// Passes the selected gift to <paramref name="send"/> and closes the dialog, provided that the player has the
    /// gift.
    /// </summary>
    protected void SubmitGift(Action<string> send)
    {
        if (m_gift.id is null || m_gift.id == "D" && !Lord.checkMoney("D", m_gift.count, true))
            return;
        if (m_gift.id != "D" && Items.GetItemCount(m_gift.id) < m_gift.count)
        {
            ShowMessage(
                Text("msg_code_9") + Markup.Escape($"[{Text(Items.GetItemCfg(m_gift.id)!.GetString("name"))}]"));
            return;
        }
        send(m_gift.id);
        CloseUI();
    }

    private void ShowGifts()
    {
        if (m_gifts.Count == 0)
            return;
        xWidget<XList>("itemToggle").Fill(m_gifts, (cell, gift) =>
        {
            cell.GetWidget<XZubViewBox2>("vb").SetItem(gift.id,
                gift.id == "D" ? (int)Lord.diamond : Items.GetItemCount(gift.id));
            cell.SetText("need", NameValue("marriage_35", gift.count));
            cell.SetActive("select", gift.id == m_gift.id);
            cell.Need("pick").SetListener(() =>
            {
                m_gift = gift;
                ShowGifts();
            });
        });
    }
}
