namespace Movra.Server;

internal sealed partial class WorldwarAction
{
    public void callActivityLair() => Nightfall.SummonLair(Player, Form.Id("item_id"));
}
