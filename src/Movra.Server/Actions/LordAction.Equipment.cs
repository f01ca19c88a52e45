namespace Movra.Server;

// The lord's equipment and costumes.
internal sealed partial class LordAction
{
    public void setLordEquip()
    {
        var armoury = new Armoury(Player);
        var pieceId = Form.Id("equip_idu");
        if (Player.Data.Int("lord.lv") < Tables["item"].Int(armoury.Piece(pieceId).Text("id") + ".effect.need_lordlv"))
            throw new RefusalException("msg_code_102");
        armoury.Equip(pieceId);
        Player.Recalculate();
    }

    public void offLordEquip()
    {
        new Armoury(Player).Unequip(Form.Id("position"));
        Player.Recalculate();
    }

    /// <summary>Returns the lord's suits.</summary>
    public void PokedexView() => Reply["pokedex"] = Player.Data.GetOrAdd("pokedex").DeepClone();

    /// <summary>Raises a part of a suit by one star.</summary>
    public void activePokedex()
    {
        new Suits(Player).UpgradePart(Form.Id("part"));
        Player.Recalculate();
    }

    /// <summary>Raises a suit by one star.</summary>
    public void pokedexEnhance()
    {
        new Suits(Player).UpgradeSuit(Form.Id("suit"));
        Player.Recalculate();
    }
}
