/*
 * Sends equipment changes to the server and repeats them in the local store once the reply
 * arrives. Worn pieces lie under "lord.equip_on" by site, and those in the bag under
 * "lord.equip_bag" by unique id, so a move writes to both places. The Set, Add and Remove methods
 * change just the store, while ApplyEquipChange takes over the buffs and power from the reply. The
 * store's paths are also watched by the badge code of this class.
 */
namespace Movra.Game;

// Putting on, taking off and dismantling equipment.
public partial class EquipController
{
    /// <summary>
    /// Whether a piece can be put on, which means that it isn't being forged. The lord's level isn't checked.
    /// </summary>
    public bool CheckEquipCanSet(string? equip_idu, out string msgKey)
    {
        // An empty key means that the piece can be put on. The forge blocks just the piece being
        // worked on, not the others.
        msgKey = GetBuildForgingData(out var forged) && forged.Idu == equip_idu ? "msg_Forging_cant_wear" : "";
        return msgKey.Length == 0;
    }

    public bool CheckEquipCanSet(LordEquipData equip) => CheckEquipCanSet(equip.Idu, out _);

    public void SetLordEquip(string equip_idu, UIEventCallback? cb, bool show_message)
    {
        // A refusal ends here without calling cb.
        if (!CheckEquipCanSet(equip_idu, out var errorKey))
        {
            ShowMessage(errorKey, show_message);
            return;
        }
        Request("LordAction.setLordEquip", JsonTree.Create("equip_idu", equip_idu), reply =>
        {
            // The bag is read again when the reply arrives. If the piece is no longer there or has
            // no config, neither the store nor the buffs change and cb isn't called.
            if (GetEquipByIduInBag(equip_idu) is not { ItemCfg: not null, EquipJt: { } entry } piece)
                return;
            // Must be read before SetEquipOnData overwrites the site, as it is needed for the bag
            // and for the comparison of properties.
            var previousPiece = GetSingleLordEquipOn((ELordEquipType)piece.Site);
            SetEquipOnData(piece.Site, equip_idu, previousPiece, entry);
            RemoveEquipFromEquipBagData(equip_idu);
            ApplyEquipChange(reply, previousPiece.EquipJt, entry);
            cb?.Invoke(reply);
        });
    }

    public void OffLordEquip(int position, string eq_idu, UIEventCallback? cb) =>
        Request("LordAction.offLordEquip", JsonTree.Create("position", position), reply =>
        {
            // The entry has to be fetched before SetEquipOffData clears the site, or there would
            // be nothing to put into the bag.
            var entry = m_lord_equip_on?.GetSubJsonTree($"{position}");
            SetEquipOffData(position);
            SetEquipToEquipBagData(eq_idu, entry);
            // The piece is in the bag now, where its upgrade badge has a different key, so the one
            // for worn pieces is switched off.
            RedPoints.SetHandleState(WornUpgradeKeyPrefix + eq_idu, false);
            ApplyEquipChange(reply, entry, null);
            cb?.Invoke(reply);
        });

    /// <summary>Dismantles a piece into materials.</summary>
    /// <param name="pos">The site at which the piece is worn, or <see cref="InBag"/>.</param>
    /// <param name="show_message">Whether to ask for confirmation first and to explain refusals.</param>
    public void EquipDecompose(int pos, string idu, UIEventCallback? cb, bool show_message)
    {
        if (!CheckForge(show_message))
            return;
        if (show_message)
            UIMgr.instance.ShowOKCancelMessageBox(
                Localization.Get(pos == InBag ? "Forging_disassemble_tips1" : "Forging_disassemble_tips2"),
                Dismantle, null);
        else
            Dismantle();

        void Dismantle()
        {
            // A worn piece is first taken off, and the request to dismantle it follows in the
            // callback, when it already lies in the bag. That is why _EquipDecompose can remove it
            // from there in both cases.
            if (pos == InBag)
                _EquipDecompose(idu, cb);
            else
                OffLordEquip(pos, idu, _ => _EquipDecompose(idu, cb));
        }
    }

    /// <param name="replaced">The piece worn at the site until now. It moves to the bag.</param>
    public void SetEquipOnData(int site, string equipIdu, LordEquipData replaced, JsonTree equip)
    {
        // Bag entries are keyed by unique id, while worn ones are keyed by site and must carry the
        // id themselves. This writes into the entry that was passed in.
        equip["eq_idu"] = equipIdu;
        var changes = new JsonTree { [$"lord.equip_on.{site}"] = equip };
        // The replaced piece returns to the bag in the same update, rebuilt from its id and gems.
        // An empty site adds no bag entry.
        if (!replaced.IsEmpty())
            changes["lord.equip_bag." + replaced.Idu] = JsonTree.Create("id", replaced.Id, "gem", replaced.GemData);
        Store.UpdatePropertySet(changes);
    }

    public void SetEquipOffData(int site) => Store.UpdatePropertySet(new JsonTree { [$"lord.equip_on.{site}"] = null });

    public void SetEquipToEquipBagData(string equipIdu, JsonTree? equip) =>
        Store.UpdatePropertySet(new JsonTree { ["lord.equip_bag." + equipIdu] = equip });

    /// <summary>
    /// Writing null at the piece's path is how it leaves the bag.
    /// </summary>
    public void RemoveEquipFromEquipBagData(string equipIdu) => SetEquipToEquipBagData(equipIdu, null);

    /// <summary>Adds pieces to the bag; the keys are their unique ids.</summary>
    public void AddEquipsToEquipBagData(JsonTree? equips)
    {
        if (equips is null)
            return;
        var changes = new JsonTree();
        foreach (var (idu, entry) in equips)
            changes["lord.equip_bag." + idu] = entry;
        Store.UpdatePropertySet(changes);
    }

    private void _EquipDecompose(string idu, UIEventCallback? cb) =>
        Request("ItemAction.equipDecompose", JsonTree.Create("equip_idu", idu), reply =>
        {
            Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            RemoveEquipFromEquipBagData(idu);
            cb?.Invoke(reply);
        });

    /// <summary>
    /// Either entry may be null: taking a piece off passes no added one. The tips list the
    /// difference in properties between the two.
    /// </summary>
    private void ApplyEquipChange(JsonTree reply, JsonTree? removed, JsonTree? added)
    {
        var playerProperties = Object.GetZubPropController();
        playerProperties.UpdateBuffInfo(reply.GetSubJsonTree("buff_info"));
        playerProperties.UpdateLordBuff(reply.GetSubJsonTree("lord_buff"));
        UIFlowList.FlowTipList(ZubItemController.GetCompareLordEquipPropStrList(removed, added));
        // A missing or zero power in the reply leaves the lord's current value in place.
        if (reply.GetInt("lord_sword") is not 0 and var power)
            Lord.SetLordSword(power);
    }
}
