using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Handles the lord's crystals, of which he wears one of each kind, and the gems in his equipment.</summary>
internal sealed partial class GemAction : GameAction
{
    private const int FirstCrystalType = 300;
    private const int CrystalSlots = 3;
    private const int CrystalsPerNextLevel = 4;

    private JsonArray WornCrystals => Player.Data["crystal"]!.AsArray();

    public void crystalView() => Reply["crystal"] = WornCrystals.DeepClone();

    /// <summary>
    /// Puts a crystal into its slot, where it replaces the current one (op 1), or takes it out (op 2).
    /// </summary>
    public void crystalSet()
    {
        var id = Form.Id("id");
        var slot = Tables["item"].Int(id + ".type") - FirstCrystalType;
        if (slot is < 0 or >= CrystalSlots
            || Player.FinishedLevel(Player.CastleSlot) < Tables["crystal_unlock"].Int(slot.ToString()))
            throw new RefusalException("msg_code_102");
        var old = WornCrystals[slot]!.ToString();
        var inserts = Form.Int("op") == 1;
        if (!inserts && old != id)
            throw new RefusalException("msg_code_1412");
        if (inserts)
            Player.ChangeGoods(id, -1);
        if (old.Length > 0)
            Player.ChangeGoods(old, 1);
        WornCrystals[slot] = inserts ? id : "";
        Player.Recalculate();
        crystalView();
    }

    public void crystalCompose()
    {
        var (from, count) = (Form.Id("bef"), Form.Int("num"));
        var parts = from.Split('_');
        var next = parts.Length == 2 && int.TryParse(parts[1], out var level) ? $"{parts[0]}_{level + 1}" : "";
        if (count < CrystalsPerNextLevel || count % CrystalsPerNextLevel != 0 || Tables["kelda_crystal"][from] == null
            || Tables["kelda_crystal"][next] == null)
            throw new RefusalException("msg_code_122");
        Player.ChangeGoods(from, -count);
        Player.ChangeGoods(next, count / CrystalsPerNextLevel);
    }
}
