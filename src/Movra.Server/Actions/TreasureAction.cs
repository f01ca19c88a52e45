namespace Movra.Server;

internal sealed class TreasureAction : GameAction
{
    public void info() => Reply.Merge(Digging.View(Player));

    public void digTreasure() => Reply.Merge(Digging.Dig(Player, Form.Id("id"), Form.Int("num")));
}
