namespace Movra.Server;

internal sealed partial class WorldwarAction
{
    public void callActivityLair() => Nightfall.CallLair(Player, Form.Id("item_id"));
}
