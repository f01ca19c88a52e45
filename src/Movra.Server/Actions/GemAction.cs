using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The lord's crystals, one of each kind. Four crystals of a level make one of the next.</summary>
internal sealed partial class GemAction : GameAction
{
    private const int FirstCrystalType = 300;
    private const int CrystalSlots = 3;
    private const int CrystalsPerStep = 4;

    private JsonArray WornCrystals => Player.Data["crystal"]!.AsArray();

    public void crystalView() => Reply["crystal"] = WornCrystals.DeepClone();

    /// <summary>Sets a crystal in place of the slot's current one (op 1) or takes it out (op 2).</summary>
    public void crystalSet()
    {
        var id = Form.Id("id");
        var slot = Tables["item"].Int(id + ".type") - FirstCrystalType;
        if (slot is < 0 or >= CrystalSlots
            || Player.FinishedLevel(Player.CastleSlot) < Tables["crystal_unlock"].Int(slot.ToString()))
            throw new RefusalException("msg_code_102");
        var old = WornCrystals[slot]!.ToString();
        var putIn = Form.Int("op") == 1;
        if (!putIn && old != id)
            throw new RefusalException("msg_code_1412");
        if (putIn)
            Player.Change(id, -1);
        if (old.Length > 0)
            Player.Change(old, 1);
        WornCrystals[slot] = putIn ? id : "";
        Player.Recalculate();
        crystalView();
    }

    public void crystalCompose()
    {
        var (from, count) = (Form.Id("bef"), Form.Int("num"));
        var parts = from.Split('_');
        var next = parts.Length == 2 && int.TryParse(parts[1], out var level) ? $"{parts[0]}_{level + 1}" : "";
        if (count < CrystalsPerStep || count % CrystalsPerStep != 0 || Tables["kelda_crystal"][from] == null
            || Tables["kelda_crystal"][next] == null)
            throw new RefusalException("msg_code_122");
        Player.Change(from, -count);
        Player.Change(next, count / CrystalsPerStep);
    }
}
