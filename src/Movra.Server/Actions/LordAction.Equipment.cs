namespace Movra.Server;

// What the lord wears, and his suits.
internal sealed partial class LordAction
{
    public void setLordEquip()
    {
        var armoury = new Armoury(Player);
        var idu = Form.Id("equip_idu");
        if (Player.Data.Int("lord.lv") < Tables["item"].Int(armoury.Piece(idu).Text("id") + ".effect.need_lordlv"))
            throw new Refusal("msg_code_102");
        armoury.PutOn(idu);
        Player.Recount();
    }

    public void offLordEquip()
    {
        new Armoury(Player).TakeOff(Form.Id("position"));
        Player.Recount();
    }

    public void PokedexView() => Reply["pokedex"] = Player.Data.Need("pokedex").DeepClone();

    public void activePokedex()
    {
        new Suits(Player).RaisePart(Form.Id("part"));
        Player.Recount();
    }

    public void pokedexEnhance()
    {
        new Suits(Player).Raise(Form.Id("suit"));
        Player.Recount();
    }
}
