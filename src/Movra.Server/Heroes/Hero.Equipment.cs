using System.Text.Json.Nodes;

namespace Movra.Server;

// A hero's equipment. Each piece has a unique number ("unid") and experience, and keeps both when it is moved between
// the bag and the hero's slots.
internal sealed partial record Hero
{
    public const int SlotCount = 5;

    /// <summary>The slot for a medal. In the bag, a medal is an ordinary item, not a piece of equipment.</summary>
    public const int MedalSlot = SlotCount + 1;

    /// <summary>The item that refunds surplus experience when a piece has reached its highest level.</summary>
    private const string SurplusItem = "EQEXP1";

    /// <summary>The equipped pieces and the medal, with the numbers of their slots.</summary>
    public IEnumerable<(int Slot, JsonNode Piece)> EquippedPieces =>
        Enumerable.Range(1, MedalSlot).Where(slot => PieceAt(slot) != null).Select(slot => (slot, PieceAt(slot)!));

    public void Equip(int slot, string unid)
    {
        if (slot == MedalSlot)
        {
            EquipMedal(unid);
            return;
        }
        if (Player.HeroEquipmentInBag[unid] is not { } piece || !Fits(piece, slot))
            throw RefusalException.Impossible();
        Unequip(slot);
        Player.HeroEquipmentInBag.Remove(unid);
        piece["unid"] = unid;
        Record.Set($"military.pos_{slot}", piece);
    }

    /// <summary>
    /// Equips the strongest piece from the bag that fits each slot, and the highest medal that the hero may wear.
    /// Equipped pieces are only replaced by stronger ones.
    /// </summary>
    public void EquipBest()
    {
        for (var slot = 1; slot <= SlotCount; slot++)
        {
            var best = Player.HeroEquipmentInBag.Where(piece =>
                Fits(piece.Value, slot) && Strength(piece.Value) > Strength(PieceAt(slot)))
                .OrderByDescending(piece => Strength(piece.Value)).FirstOrDefault().Key;
            if (best != null)
                Equip(slot, best);
        }
        if (Medals.LastOrDefault(medal =>
            medal == PieceAt(MedalSlot).Text("id")
                || (Player.GetOwnedAmount(medal) > 0 && MayWear(medal))) is { } bestMedal
            && bestMedal != PieceAt(MedalSlot).Text("id"))
            EquipMedal(bestMedal);

        long Strength(JsonNode? piece) => HeroEquipmentTable.RowOf(Tables, piece).Long("strength");
    }

    public void Unequip(int slot)
    {
        if (PieceAt(slot) is not { } piece)
            return;
        Record.Drop($"military.pos_{slot}");
        if (slot == MedalSlot)
            Player.ChangeGoods(piece.Text("id"), 1);
        else
            Player.HeroEquipmentInBag[piece.Text("unid")] = piece;
    }

    public void UnequipAll()
    {
        for (var slot = 1; slot <= MedalSlot; slot++)
            Unequip(slot);
    }

    /// <summary>
    /// Adds experience to an equipped piece by using up other pieces and experience items. This also costs silver. The
    /// price per point of experience depends on the piece's level.
    /// </summary>
    /// <param name="spares">The pieces to use up. Each entry names a piece in the bag, and how many pieces with the
    /// same id and experience to use.</param>
    public void Strengthen(
        int slot, IEnumerable<(string Unid, long Amount)> spares, IEnumerable<(string Id, long Amount)> items)
    {
        var piece = slot <= SlotCount && PieceAt(slot) is { } equipped ? equipped : throw RefusalException.Impossible();
        var levels = HeroEquipmentTable.Levels(Tables, piece).ToList();
        var oldExp = piece.Long("exp");
        var addedExp = 0L;
        if (oldExp >= levels[^1].End)
            throw new RefusalException("msg_code_202");
        foreach (var (unid, amount) in spares)
        {
            var spare = Player.HeroEquipmentInBag[unid] ?? throw RefusalException.Impossible();
            var identicalPieces = Player.HeroEquipmentInBag.Where(other => other.Value.Text("id") == spare.Text("id")
                && other.Value.Long("exp") == spare.Long("exp")).Select(other => other.Key)
                    .OrderBy(other => other != unid).ToList();
            if (amount > identicalPieces.Count)
                throw RefusalException.Impossible();
            addedExp += amount * (spare.Long("exp") + HeroEquipmentTable.RowOf(Tables, spare).Long("exp_num"));
            foreach (var usedPiece in identicalPieces.Take((int)amount))
                Player.HeroEquipmentInBag.Remove(usedPiece);
        }
        foreach (var (id, amount) in items)
        {
            addedExp += ExpOf(id) is > 0 and var itemExp ? itemExp * amount : throw RefusalException.Impossible();
            Player.ChangeGoods(id, -amount);
        }
        if (addedExp == 0)
            throw new RefusalException("err_code_no_exp");

        var newExp = Math.Min(levels[^1].End, oldExp + addedExp);
        Player.ChangeGoods("M",
            -PriceRule.EquipmentExpCost(
                levels.Select(level => (level.Start, level.End, level.Row.Double("coefficient"))), oldExp, newExp));
        Player.ChangeGoods(SurplusItem, (oldExp + addedExp - newExp) / ExpOf(SurplusItem));
        piece["exp"] = newExp;
        Player.CountDeed(Deed.HeroEquipment, 1, Id);

        long ExpOf(string item) => Tables["item"][item].Long("effect.eq_exp");
    }

    /// <summary>The ids of all medals, from the lowest to the highest.</summary>
    private IEnumerable<string> Medals => Tables["hero_military"]["H1"].Members().Select(static medal => medal.Key);

    private bool MayWear(string medal) => Level >= Tables["item"].Long(medal + ".need_herolv");

    private void EquipMedal(string id)
    {
        if (!Medals.Contains(id) || !MayWear(id))
            throw RefusalException.Impossible();
        Player.ChangeGoods(id, -1);
        Unequip(MedalSlot);
        Record.Set($"military.pos_{MedalSlot}", new JsonObject { ["id"] = id, ["unid"] = id });
    }

    private JsonNode? PieceAt(int slot) => Record.At($"military.pos_{slot}");

    private bool Fits(JsonNode? piece, int slot) =>
        HeroEquipmentTable.RowOf(Tables, piece) is { } row && row.Int("pos") == slot
            && row.Int("hero_type") == Row.Int("hero_type");
}
