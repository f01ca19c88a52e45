namespace Movra.Server;

internal sealed partial class WorldwarAction
{
    public void wonderView() =>
        Reply.Merge((Wonder.Find(Turn, Form.Number("k"), Form.Id("wonderId")) ?? throw Refusal.Impossible()).View());

    public void getHistoryKing() => Reply["list"] = Throne.Kings(Turn, Form.Number("k")).DeepClone();
}
