using System.Text.Json.Nodes;

namespace Movra.Server;

// Gems in the lord's equipment. Changes to the gems in the bag aren't reported, because clients make them too.
internal sealed partial class GemAction
{
    /// <summary>
    /// Puts a gem into a slot of a piece of equipment (type 1) or takes it out (type 2). Type 2 without a slot takes
    /// out all gems.
    /// </summary>
    public void gemSet()
    {
        var piece = new Armoury(Player).Piece(Form.Id("equip_idu"));
        var slot = Form.Id("position");
        var gem = Form.Id("gem");
        var gems = piece.GetOrAdd("gem");
        if (Form.Int("type") == 1)
        {
            var isOpen = Tables["gem_unlock"].ContainsKey(slot)
                && Tables["item"].Int(piece.Text("id") + ".quality") >= Tables["gem_unlock"].Int(slot);
            if (!isOpen || gems.ContainsKey(slot) || !Tables["kelda_gem"].ContainsKey(gem))
                throw new RefusalException("word_slotFull");
            Player.ChangeGoodsSilently(gem, -1);
            gems[slot] = gem;
            Player.CountDeed(Deed.Inlay, 1, gem);
        }
        else
        {
            if (slot.Length > 0 && (gem.Length == 0 || gems.Text(slot) != gem))
                throw RefusalException.Impossible();
            foreach (var emptied in slot.Length > 0 ? [slot] : gems.Select(held => held.Key).ToList())
            {
                Player.ChangeGoodsSilently(gems.Text(emptied), 1);
                Player.UncountDeed(Deed.Inlay, 1, gems.Text(emptied));
                gems.Remove(emptied);
            }
        }
        Player.Recalculate();
    }

    /// <summary>
    /// Combines gems. The form contains either the number of gems to turn into the next level, or a target level and
    /// the number of gems to make.
    /// </summary>
    public void gemCompose()
    {
        var sourceId = Form.Id("gemBef");
        var gemRow = Tables["kelda_gem"].At(sourceId + ".1");
        var (usedCount, level, count) = (Form.Int("gemBefNum"), Form.Int("gemAftLv"), Form.Int("gemAftNum"));
        if (usedCount > 0)
            (level, count) =
                (gemRow.Int("lv") + 1, usedCount % CombineRule.ItemsPerLevel == 0
                    ? usedCount / CombineRule.ItemsPerLevel : 0);
        var resultId = $"GEM{gemRow.Int("type")}_{level}";
        if (count < 1 || level <= gemRow.Int("lv") || !Tables["kelda_gem"].ContainsKey(resultId))
            throw RefusalException.Impossible();
        Player.ChangeGoodsSilently(sourceId, -count * (long)CombineRule.ItemsNeeded(level - gemRow.Int("lv")));
        Player.ChangeGoodsSilently(resultId, count);
        Reply["gemAft"] = new JsonObject { [resultId] = count };
    }
}
