namespace Movra.Game;

/// <summary>Base of the dialogs that lead to a marriage: lists of other lords' knights, and the choice of the gift.</summary>
public abstract class MatchScreen : LoverScreen
{
    private const int PartnersASkill = 2;

    private ID_Count m_gift;

    /// <summary>Asks first when the skill of that knight might not count.</summary>
    protected static void Consider(JsonTree partner, StdCallbackFunc goOn)
    {
        if (Lovers.HasMoreSameAttrPartner(partner, PartnersASkill))
            UIMgr.instance.ShowOKCancelCloseMessageBox("msg_marriage_children", goOn, null);
        else
            goOn();
    }

    protected void FillMatches(JsonTree reply, Action<SceneObject, JsonTree> wire)
    {
        var matches = reply.GetSubJsonTreeList("MarriageList");
        Reveal("noProposeLab", matches.Count == 0);
        Part<XList>("list").Fill(matches, (row, knight) =>
        {
            PaintChild(row, knight);
            row.Put("childName", Fact("marriage_30", Typed(knight, "OffspringName")));
            row.Put("lordName", Fact("marriage_29", Typed(knight, "parentName")));
            row.Put("childEffect", LoverController.SkillText(knight, LoverController.SkillValue(knight)));
            wire(row, knight);
        });
    }

    /// <summary>The gifts that go with the rank of a knight; the first is chosen.</summary>
    protected void FillGifts(JsonTree knight)
    {
        var list = Part<XList>("itemToggle");
        var gifts = JsonTree.ToID_CountArray(LoverController.ChildRow(knight).Branch("propose_need"));
        list.Fill(gifts, (cell, gift) =>
        {
            cell.GetWidget<XZubViewBox2>("vb").SetItem(gift.id, gift.id == "D" ? (int)Lord.diamond : Items.GetItemCount(gift.id));
            cell.Put("need", Fact("marriage_35", gift.count));
            cell.Need("pick").SetListener(() => Choose(gift));
        });
        Choose(gifts.FirstOrDefault());

        void Choose(ID_Count gift)
        {
            m_gift = gift;
            foreach (var (cell, offered) in list.Zip(gifts))
                cell.Object.Reveal("select", offered.id == gift.id);
        }
    }

    /// <summary>Closes and hands over the chosen gift, if the player has it.</summary>
    protected void GiveGift(Action<string> send)
    {
        if (m_gift.id is null || m_gift.id == "D" && !Lord.checkMoney("D", m_gift.count, true))
            return;
        if (m_gift.id != "D" && Items.GetItemCount(m_gift.id) < m_gift.count)
        {
            Tell(Text("msg_code_9") + Markup.Escape($"[{Text(Items.GetItemCfg(m_gift.id)!.GetString("name"))}]"));
            return;
        }
        send(m_gift.id);
        CloseUI();
    }
}
