namespace Movra.Server;

internal sealed partial class ItemAction
{
    public void composeItem() => Nightfall.Compose(Player, Form.Id("item_id"), Form.Int("item_num", 1, 99));
}
