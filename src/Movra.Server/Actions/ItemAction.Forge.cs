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
        Reply["end_time"] = armoury.ForgeBuilding.Long("eq_f_t");
    }

    public void equipUpgrade()
    {
        var armoury = new Armoury(Player);
        armoury.Advance(Form.Id("equip_idu"), IsForgedAtOnce);
        Reply["end_time"] = armoury.ForgeBuilding.Long("eq_f_t");
    }

    public void equipDecompose() => new Armoury(Player).BreakDown(Form.Id("equip_idu"));

    /// <summary>
    /// Makes a material from materials of the tier below. If there are too few of these, lower tiers are used as well.
    /// </summary>
    public void lordItemCompose()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("item_num", 1, MaxMaterials));
        long missing = count;
        for (var lowerMaterial = LowerMaterialOf(item); missing > 0; lowerMaterial = LowerMaterialOf(lowerMaterial))
        {
            if (lowerMaterial.Length == 0)
                throw new RefusalException("notice_material_short");
            missing *= CombineRule.ItemsPerLevel;
            var used = Math.Min(missing, Player.GetOwnedAmount(lowerMaterial));
            Player.ChangeGoods(lowerMaterial, -used);
            missing -= used;
        }
        Player.ChangeGoods(item, count);
    }

    /// <summary>
    /// Splits a material into materials of the tier below. Doesn't report the used material, because clients subtract
    /// it themselves.
    /// </summary>
    public void lordItemDecompose()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("item_num", 1, MaxMaterials));
        RemoveItems(item, count, silently: true);
        Player.ChangeGoods(
            LowerMaterialOf(item) is { Length: > 0 } lower ? lower : throw RefusalException.Impossible(),
            count * CombineRule.ItemsPerLevel);
    }

    private string LowerMaterialOf(string material) => Tables["lord_eq_material"].Text(material + ".pre_eq_id");
}
