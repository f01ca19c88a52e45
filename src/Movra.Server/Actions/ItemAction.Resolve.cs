namespace Movra.Server;

internal sealed partial class ItemAction
{
    /// <summary>Breaks soul stones down into dust.</summary>
    public void resolveEquip()
    {
        foreach (var (id, count) in ActionForm.ParseCounts(Form.Tree("item")))
        {
            var dust = Tables["item"][id].Tree("resolve") ?? throw RefusalException.Impossible();
            Player.ChangeGoods(id, -count);
            foreach (var (kind, amountPerItem) in dust.Amounts())
                Player.ChangeGoods(kind, amountPerItem * count);
        }
    }
}
