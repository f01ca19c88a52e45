namespace Movra.Server;

internal sealed partial class WorldwarAction
{
    public void wonderView() =>
        Reply.Merge((Wonder.Find(Tx, Form.Int("k"), Form.Id("wonderId")) ?? throw RefusalException.Impossible())
            .View());

    public void getHistoryKing() => Reply["list"] = Throne.Kings(Tx, Form.Int("k")).DeepClone();
}
