namespace Movra.Server;

// The lord's forge and its materials.
internal sealed partial class ItemAction
{
    private const int MaxMaterials = 1_000_000;

    private bool IsForgedAtOnce => Form.Int("type", 1, 2) == 2;

    public void equipForging()
    {
        var armoury = new Armoury(Player);
        Reply["eq_idu"] = armoury.ForgeNew(Form.Id("eq_id"), IsForgedAtOnce);
        Reply["end_time"] = armoury.Forge.Long("eq_f_t");
    }

    public void equipUpgrade()
    {
        var armoury = new Armoury(Player);
        armoury.Advance(Form.Id("equip_idu"), IsForgedAtOnce);
        Reply["end_time"] = armoury.Forge.Long("eq_f_t");
    }

    public void equipDecompose() => new Armoury(Player).BreakDown(Form.Id("equip_idu"));

    /// <summary>
    /// Makes a material out of the step below; what is short there comes from the steps further down.
    /// </summary>
    public void lordItemCompose()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("item_num", 1, MaxMaterials));
        long missing = count;
        for (var step = StepBelow(item); missing > 0; step = StepBelow(step))
        {
            if (step.Length == 0)
                throw new RefusalException("notice_material_short");
            missing *= CombineRule.PerStep;
            var used = Math.Min(missing, Player.Owned(step));
            Player.Change(step, -used);
            missing -= used;
        }
        Player.Change(item, count);
    }

    /// <summary>The client takes what is split off its bag itself.</summary>
    public void lordItemDecompose()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("item_num", 1, MaxMaterials));
        Take(item, count, silently: true);
        Player.Change(
            StepBelow(item) is { Length: > 0 } lower ? lower : throw RefusalException.Impossible(),
            count * CombineRule.PerStep);
    }

    private string StepBelow(string material) => Tables["lord_eq_material"].Text(material + ".pre_eq_id");
}
